import {build} from 'vite';

/** Builds the app as members get it, once for all walks, which may ask one after the other. */
export default async function buildApp() {
  process.env.NODE_ENV = 'production';
  if (!process.env.BUILT) await build({logLevel: 'warn'});
  process.env.BUILT = 'yes';
}
