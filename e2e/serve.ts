import {build, preview} from 'vite';
import type {TestProject} from 'vitest/node';

declare module 'vitest' {
  interface ProvidedContext {
    /** Where the built app and its practice server stand. */
    address: string;
  }
}

/** Builds the app as members get it and serves it, with its practice server, for all walks. */
export default async function serve(project: TestProject) {
  process.env.NODE_ENV = 'production';
  if (!process.env.BUILT) await build({logLevel: 'warn'});
  const server = await preview({preview: {port: 0, strictPort: false}, logLevel: 'warn'});
  project.provide('address', server.resolvedUrls!.local[0]!);
  return () => server.close();
}
