import {mkdtemp, rm} from 'node:fs/promises';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {getRequestListener, type HttpBindings} from '@hono/node-server';
import {build, preview} from 'vite';
import config from '../vite.config';

export type AnswerApi = (request: Request, bindings: HttpBindings) => Promise<Response>;

/** Builds and serves the page in the folder `root`, which uses the app's code. `answerApi` answers its API requests. */
export async function servePhone(root: string, answerApi: AnswerApi) {
  // The page's code reads this as the address of the API server.
  process.env.VITE_API_BASE_URL = '/api';
  const outDir = await mkdtemp(join(tmpdir(), 'soak-page-'));
  const shared = {configFile: false as const, logLevel: 'error' as const, root};
  await build({
    ...shared,
    resolve: config.resolve,
    define: config.define,
    build: {outDir, emptyOutDir: true, minify: false},
  });

  const listen = getRequestListener(answerApi as never, {overrideGlobalObjects: false});
  const server = await preview({
    ...shared,
    build: {outDir},
    plugins: [
      {
        name: 'api-of-the-soak',
        configurePreviewServer: ({middlewares}) => {
          middlewares.use((request, response, next) =>
            request.url?.startsWith('/api') ? listen(request, response) : next(),
          );
        },
      },
    ],
  });
  return {
    address: server.resolvedUrls!.local[0]!,
    close: async () => {
      await server.close();
      await rm(outDir, {recursive: true, force: true});
    },
  };
}
