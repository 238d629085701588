import {existsSync} from 'node:fs';
import {getRequestListener} from '@hono/node-server';
import compression from 'compression';
import {type Connect, type Plugin, type PreviewServer, runnerImport, type ViteDevServer} from 'vite';
import {HEADERS} from './contentPolicy.ts';

/** Serves the practice server on the app's own origin, in development and beside the built app. */
async function serve({middlewares}: ViteDevServer | PreviewServer) {
  const {module} = await runnerImport<typeof import('../server/app.ts')>('./server/app.ts');
  const listen = getRequestListener(module.createServer().fetch, {overrideGlobalObjects: false});
  middlewares.use((request, response, next) => {
    if (!isForPracticeServer(request.url ?? '')) return next();
    // Without this header, the practice page's link would open the app in a new tab each time.
    response.setHeader('Cross-Origin-Opener-Policy', HEADERS['Cross-Origin-Opener-Policy']);
    return listen(request, response);
  });
}
const ofPracticeServer = /^\/(api|ml|embed|practice)(?=[/?]|$)/;
/**
 * True for requests that the practice server answers. The pages in the folder practice/ and their assets have addresses
 * under /practice too, but are ordinary files.
 */
function isForPracticeServer(url: string) {
  const folder = /^\/practice\/([\w-]+)\//.exec(url)?.[1];
  const isFile =
    folder === 'assets' || (folder && existsSync(new URL(`../practice/${folder}`, import.meta.url)));
  return ofPracticeServer.test(url) && !isFile;
}
export const practiceServer: Plugin = {
  name: 'practice-server',
  configureServer: serve,
  configurePreviewServer: async server => {
    await serve(server);
    server.httpServer.once('listening', () =>
      setTimeout(() => {
        const {local = [], network = []} = server.resolvedUrls ?? {};
        server.config.logger.info(welcome(local[0] ?? '', network[0]));
      }, 100),
    );
  },
};

const welcome = (address: string, inNetwork?: string) => `
  Quillmere is at ${address}
  Sign in as Amina, a verified member: phone 0700 000 001, PIN 2638
  The other side, with all sample members: ${address}practice
${
  inNetwork
    ? `
  Everybody in your network can open ${inNetwork}practice too,
  and reads every PIN, code and photo there. Sign nobody real in, and stop this when you are done.
`
    : ''
}`;

/** Compresses responses as a real host does, so that loading times on a phone are realistic. */
export const compressResponses: Plugin = {
  name: 'compress-responses',
  configurePreviewServer: ({middlewares}) =>
    void middlewares.use(compression() as Connect.NextHandleFunction),
};
