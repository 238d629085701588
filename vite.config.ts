import {fileURLToPath} from 'node:url';
import basicSsl from '@vitejs/plugin-basic-ssl';
import {playwright} from '@vitest/browser-playwright';
import type {Plugin} from 'vite';
import {defineConfig} from 'vitest/config';
import {testBrowser} from './browser.mjs';
import {contentPolicy, HEADERS} from './build/contentPolicy.ts';
import {dropUnusedModules, fetchPartsFirst, inlineStyles, versionInPage} from './build/firstPage.ts';
import {collectLicensedFolders, licences} from './build/licences.ts';
import {compressResponses, practiceServer} from './build/practiceServer.ts';
import {serviceWorker} from './build/serviceWorker.ts';
import {buildSettings} from './build/settings.ts';
import packageJson from './package.json' with {type: 'json'};

const file = (path: string) => fileURLToPath(new URL(path, import.meta.url));

// Packages written for React Native keep their browser variants in files ending .web.js.
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.jsx', '.json'];
const define = {
  __DEV__: JSON.stringify(process.env.NODE_ENV !== 'production'),
  __APP_VERSION__: JSON.stringify(packageJson.version),
  global: 'globalThis',
};

/** Settings of the end-to-end tests, which use the built app. */
const endToEnd = {
  // Run after the unit tests: at the same time, the browsers of both would be too slow.
  sequence: {groupOrder: 1},
  testTimeout: 240_000,
  hookTimeout: 240_000,
  expect: {poll: {timeout: 60_000}},
};

const reactPackages = /node_modules\/(react|react-dom|scheduler|react-native-web)\//;

/** True if no organisation's servers are set. */
const usesPracticeServer = !process.env.VITE_API_BASE_URL;

/** Makes pre-bundled packages import the app's platform layer. Otherwise, each would get a copy with its own state. */
const onePlatform: Plugin = {
  name: 'one-platform',
  resolveId: {
    filter: {id: /^react-native$/},
    handler: (_, importer) =>
      importer?.match(/[\\/]node_modules[\\/]/)
        ? {id: '/src/platform/react-native.ts', external: true}
        : undefined,
  },
};

export default defineConfig({
  cacheDir: process.env.VITE_CACHE ?? 'node_modules/.vite',
  resolve: {
    alias: [{find: /^(react-native(-svg)?)$/, replacement: file('src/platform/$1.ts')}],
    extensions,
  },
  define,
  // Pre-bundled packages need the same file endings and constants as our own code.
  optimizeDeps: {
    // Only workers or later pages import these. Found during a test, each would make Vite reload the page.
    include: [
      '@react-navigation/bottom-tabs',
      '@react-navigation/stack',
      '@tensorflow/tfjs-core',
      '@tensorflow/tfjs-backend-wasm',
      'mediabunny',
      'des.js',
      'react-dom',
      'three',
      'uqr',
      'virtua',
      'zustand/react/shallow',
      'zxing-wasm/reader',
      'zxing-wasm/writer',
    ],
    rolldownOptions: {
      plugins: [onePlatform],
      resolve: {extensions},
      transform: {define: {...define, 'process.env.NODE_ENV': '"development"'}},
    },
  },
  worker: {format: 'es', plugins: () => [collectLicensedFolders]},
  build: {
    // The oldest browsers of the README. Change `build/checkBrowsers.mjs` and `index.html` with them.
    target: ['chrome109', 'firefox115', 'safari16.4'],
    chunkSizeWarningLimit: 1000,
    // All styles are in one file, which `inlineStyles` puts into the page. Otherwise, later parts of the app would load
    // styles again that the page already has.
    cssCodeSplit: false,
    // Scripts import each other by names that stay the same. Otherwise, a change to one script would also change every
    // script that imports it, and phones would download them all again.
    chunkImportMap: true,
    // Vite lists no files for a part with a single script, but `fetchPartsFirst` needs that script.
    modulePreload: {resolveDependencies: (file, others) => (others.length ? others : [file])},
    rolldownOptions: {
      // The package doesn't say that it has no side effects, so the sign-in page would load all of its modules.
      treeshake: {moduleSideEffects: [{test: /@react-navigation\/core/, sideEffects: false}]},
      output: {
        codeSplitting: {
          // The scripts of every start, grouped by how often they change: an update then replaces only some of them.
          groups: [
            {name: 'react', tags: ['$initial'], test: reactPackages, priority: 3},
            {name: 'navigation', tags: ['$initial'], test: /node_modules/, priority: 2},
            {name: 'app', tags: ['$initial'], priority: 1},
            // Code that several screens share, in two files. Without these groups, home loads 70 more small files, and a
            // slow phone shows "Vote now" over a second later. Larger groups would delay home by code that it doesn't use.
            {name: 'base', test: /\/src\/(platform|i18n|ui|core)\//, minShareCount: 2},
            {name: 'features', test: /\/src\//, minShareCount: 5},
          ],
        },
      },
      // Packages mention things that a browser lacks, but check first whether they exist.
      checks: {moduleLevelDirective: false, importIsUndefined: false, ineffectiveDynamicImport: false},
    },
  },
  // The headers that `docs/hosting.md` asks of every host.
  preview: {
    headers: {
      ...HEADERS,
      // Otherwise, the browser would remember to open everything on localhost with https only.
      'Strict-Transport-Security': 'max-age=0',
    },
  },
  plugins: [
    buildSettings,
    usesPracticeServer && practiceServer,
    compressResponses,
    process.env.HTTPS ? basicSsl() : null,
    inlineStyles,
    versionInPage(),
    dropUnusedModules,
    fetchPartsFirst,
    collectLicensedFolders,
    licences,
    contentPolicy,
    serviceWorker(),
  ],
  test: {
    // Each test file keeps a browser and more than one core busy.
    maxWorkers: '50%',
    reporters: ['default', ['json', {outputFile: 'node_modules/.cache/tests.json'}]],
    projects: [
      {
        // Unit and component tests. Each file has its own browser page, with the practice server inside that page.
        extends: true,
        test: {
          name: 'unit',
          include: ['{src,server,practice}/**/*.test.{ts,tsx}'],
          setupFiles: 'src/platform/testing.ts',
          // On a busy machine, cameras and the reading of cards and faces are slow.
          testTimeout: 90_000,
          expect: {poll: {timeout: 30_000}},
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
      {test: {...endToEnd, name: 'end-to-end', include: ['e2e/**/*.test.ts'], globalSetup: 'e2e/build.ts'}},
      {
        // The main end-to-end tests again, in Chromium 109. Its package runs only on Linux with x64.
        test: {
          ...endToEnd,
          name: 'oldest browser',
          include:
            process.platform === 'linux' && process.arch === 'x64'
              ? ['e2e/{signIn,messaging,voting,identity}.test.ts']
              : [],
          globalSetup: ['e2e/build.ts', 'e2e/oldestBrowser.ts'],
          env: {CHROMIUM: file('node_modules/.cache/oldest-browser/chromium')},
        },
      },
    ],
  },
});
