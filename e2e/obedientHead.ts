import {fileURLToPath} from 'node:url';
import {build} from 'vite';

const entry = fileURLToPath(new URL('../practice/specimens/head/obedientMember.ts', import.meta.url));

/**
 * A script for a page: from then on a member stands before its front camera who does what the liveness check asks
 * for. Tests steer her through `window.member`.
 */
export async function obedientHead(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: {write: false, lib: {entry, formats: ['iife'], name: 'member'}},
  });
  const [bundle] = [built].flat() as {output: {code: string}[]}[];
  return bundle!.output[0]!.code;
}
