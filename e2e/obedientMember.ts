import {fileURLToPath} from 'node:url';
import {build} from 'vite';

const entry = fileURLToPath(new URL('../practice/specimens/head/obedientMember.ts', import.meta.url));

/**
 * Returns a script that puts an invented member before the page's front camera. She does what the liveness check asks
 * for. Tests control her through `window.member`.
 */
export async function obedientMemberScript(): Promise<string> {
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: {write: false, lib: {entry, formats: ['iife'], name: 'member'}},
  });
  const [bundle] = [built].flat() as {output: {code: string}[]}[];
  return bundle!.output[0]!.code;
}
