import {fileURLToPath} from 'node:url';
import {getRequestListener} from '@hono/node-server';
import {playwright} from '@vitest/browser-playwright';
import {type Plugin, type PreviewServer, runnerImport, type ViteDevServer} from 'vite';
import {VitePWA} from 'vite-plugin-pwa';
import {defineConfig} from 'vitest/config';
import {testBrowser} from './browser.ts';
import packageJson from './package.json' with {type: 'json'};

// Packages written for React Native keep their browser variants in files ending .web.js.
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.jsx', '.json'];
const define = {
  __DEV__: JSON.stringify(process.env.NODE_ENV !== 'production'),
  __APP_VERSION__: JSON.stringify(packageJson.version),
  global: 'globalThis',
};

/** Puts the practice server beside the app, on the app's own origin, in development and for the built app. */
async function serve({middlewares}: ViteDevServer | PreviewServer) {
  const {module} = await runnerImport<typeof import('./server/app.ts')>('./server/app.ts');
  const listen = getRequestListener(module.createServer().fetch, {overrideGlobalObjects: false});
  middlewares.use((request, response, next) =>
    besideTheApp.test(request.url ?? '') ? listen(request, response) : next(),
  );
}
const besideTheApp = /^\/(api|practice)\b/;
const practiceServer: Plugin = {
  name: 'practice-server',
  configureServer: serve,
  configurePreviewServer: serve,
};

export default defineConfig({
  cacheDir: process.env.VITE_CACHE ?? 'node_modules/.vite',
  resolve: {
    alias: [
      {
        find: /^react-native$/,
        replacement: fileURLToPath(new URL('src/platform/react-native.ts', import.meta.url)),
      },
    ],
    extensions,
  },
  define,
  // The packages that Vite bundles ahead need the same endings and names as our own code.
  optimizeDeps: {
    rolldownOptions: {
      resolve: {extensions},
      transform: {define: {...define, 'process.env.NODE_ENV': '"development"'}},
    },
  },
  plugins: [
    practiceServer,
    VitePWA({
      // A new version waits until the app is closed: nobody loses a page in the middle of a ballot.
      registerType: 'prompt',
      manifest: {name: 'Quillmere', display: 'standalone'},
      workbox: {globPatterns: ['**/*.{js,css,html,woff2}'], navigateFallbackDenylist: [besideTheApp]},
    }),
  ],
  test: {
    browser: {
      enabled: true,
      headless: true,
      provider: playwright({launchOptions: {executablePath: process.env.VITEST ? testBrowser() : undefined}}),
      instances: [{browser: 'chromium'}],
    },
  },
});
