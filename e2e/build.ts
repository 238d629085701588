import {build} from 'vite';

/** Builds the app as members get it. Two test projects call this; only the first call builds. */
export default async function buildApp() {
  process.env.NODE_ENV = 'production';
  if (!process.env.BUILT) await build({logLevel: 'warn'});
  process.env.BUILT = 'yes';
}
