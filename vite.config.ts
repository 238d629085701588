import {existsSync} from 'node:fs';
import {fileURLToPath} from 'node:url';
import {getRequestListener} from '@hono/node-server';
import basicSsl from '@vitejs/plugin-basic-ssl';
import {playwright} from '@vitest/browser-playwright';
import compression from 'compression';
import {type Connect, type Plugin, type PreviewServer, runnerImport, type ViteDevServer} from 'vite';
import {VitePWA} from 'vite-plugin-pwa';
import {defineConfig} from 'vitest/config';
import {testBrowser} from './browser.ts';
import packageJson from './package.json' with {type: 'json'};

const file = (path: string) => fileURLToPath(new URL(path, import.meta.url));

// Packages written for React Native keep their browser variants in files ending .web.js.
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.jsx', '.json'];
const define = {
  __DEV__: JSON.stringify(process.env.NODE_ENV !== 'production'),
  __APP_VERSION__: JSON.stringify(packageJson.version),
  global: 'globalThis',
};

/** Without a real organisation's servers the app practises: with the server that stands in for them. */
const practises = !process.env.VITE_API_BASE_URL;

/** Puts the practice server beside the app, on the app's own origin, in development and for the built app. */
async function serve({middlewares}: ViteDevServer | PreviewServer) {
  const {module} = await runnerImport<typeof import('./server/app.ts')>('./server/app.ts');
  const listen = getRequestListener(module.createServer().fetch, {overrideGlobalObjects: false});
  middlewares.use((request, response, next) =>
    isForPracticeServer(request.url ?? '') ? listen(request, response) : next(),
  );
}
const ofPracticeServer = /^\/(api|ml|admin|practice)(?=[/?]|$)/;
/** The pages in the folder practice/ and their assets are files; all else under these paths is the server's. */
function isForPracticeServer(url: string) {
  const folder = /^\/practice\/([\w-]+)\//.exec(url)?.[1];
  const isFile = folder === 'assets' || (folder && existsSync(file(`practice/${folder}`)));
  return ofPracticeServer.test(url) && !isFile;
}
const practiceServer: Plugin = {
  name: 'practice-server',
  configureServer: serve,
  configurePreviewServer: async server => {
    await serve(server);
    server.httpServer.once('listening', () =>
      setTimeout(() => welcome(server.resolvedUrls?.local[0] ?? ''), 100),
    );
  },
};

const welcome = (address: string) =>
  console.log(`
  Quillmere is at ${address}
  Sign in as Amina, a verified member: phone 0700 000 001, PIN 2638
  The other side, with all sample members: ${address}practice
`);

/** The built app is served as a real host would serve it, so that a phone on a weak line loads as little. */
const compressed: Plugin = {
  name: 'compressed',
  configurePreviewServer: ({middlewares}) =>
    void middlewares.use(compression() as Connect.NextHandleFunction),
};

/** Packages that Vite bundles ahead would each get a copy of the platform layer, with a state of its own. */
const onePlatform: Plugin = {
  name: 'one-platform',
  resolveId: {
    filter: {id: /^react-native$/},
    handler: (_, importer) =>
      importer?.includes('/node_modules/')
        ? {id: '/src/platform/react-native.ts', external: true}
        : undefined,
  },
};

/** What members install. Engines and practice pages are fetched by those who open them. */
const installable = VitePWA({
  // A new version waits for the next start: nobody loses a page in the middle of a ballot.
  registerType: 'prompt',
  injectRegister: false,
  manifest: {
    id: '/',
    name: 'Quillmere',
    short_name: 'Quillmere',
    description: 'Your organisation’s elections, on your phone.',
    display: 'standalone',
    background_color: '#101820',
    theme_color: '#101820',
    icons: [
      {src: 'icons/192.png', sizes: '192x192', type: 'image/png'},
      {src: 'icons/512.png', sizes: '512x512', type: 'image/png'},
      {src: 'icons/maskable.png', sizes: '512x512', type: 'image/png', purpose: 'maskable'},
    ],
  },
  workbox: {
    globPatterns: ['**/*.{js,css,html,woff2}'],
    globIgnores: ['practice/**', '**/*.worker-*.js', '**/worker-*.js'],
    navigateFallbackDenylist: [ofPracticeServer],
    runtimeCaching: [
      {
        urlPattern: /\/assets\/.*(worker.*\.js|\.(wasm|onnx|bin))$/,
        handler: 'CacheFirst',
        options: {cacheName: 'engines', expiration: {maxEntries: 40}},
      },
    ],
  },
});

export default defineConfig({
  cacheDir: process.env.VITE_CACHE ?? 'node_modules/.vite',
  resolve: {
    alias: [{find: /^(react-native(-svg)?)$/, replacement: file('src/platform/$1.ts')}],
    extensions,
  },
  define,
  // The packages that Vite bundles ahead need the same endings and names as our own code.
  optimizeDeps: {
    // Workers meet these late; found only then, they would reload the page in the middle of a test.
    include: [
      '@tensorflow/tfjs-core',
      '@tensorflow/tfjs-backend-wasm',
      'onnxruntime-web/wasm',
      'three',
      'zxing-wasm/reader',
      'zxing-wasm/writer',
    ],
    rolldownOptions: {
      plugins: [onePlatform],
      resolve: {extensions},
      transform: {define: {...define, 'process.env.NODE_ENV': '"development"'}},
    },
  },
  worker: {format: 'es'},
  build: {
    chunkSizeWarningLimit: 1000,
    rolldownOptions: {
      // Packages name things that a browser lacks, and look whether they are there.
      checks: {moduleLevelDirective: false, importIsUndefined: false, ineffectiveDynamicImport: false},
    },
  },
  plugins: [practises && practiceServer, compressed, process.env.HTTPS ? basicSsl() : null, installable],
  test: {
    reporters: ['default', ['json', {outputFile: 'node_modules/.cache/tests.json'}]],
    projects: [
      {
        // Single pieces, each in a page of its own, with the practice server inside that page.
        extends: true,
        test: {
          name: 'pieces',
          include: ['{src,server,practice}/**/*.test.{ts,tsx}'],
          browser: {
            enabled: true,
            headless: true,
            provider: playwright({
              launchOptions: {executablePath: process.env.VITEST ? testBrowser() : undefined},
            }),
            instances: [{browser: 'chromium'}],
          },
        },
      },
      {
        // The built app, walked as a member would.
        test: {
          name: 'walks',
          include: ['e2e/**/*.test.ts'],
          globalSetup: 'e2e/serve.ts',
          testTimeout: 90_000,
          hookTimeout: 120_000,
        },
      },
    ],
  },
});
