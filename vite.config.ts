import {fileURLToPath} from 'node:url';
import basicSsl from '@vitejs/plugin-basic-ssl';
import {playwright} from '@vitest/browser-playwright';
import type {Plugin} from 'vite';
import {defineConfig} from 'vitest/config';
import {testBrowser} from './browser.mjs';
import {contentPolicy, HEADERS} from './build/contentPolicy.ts';
import {partsFetchedFirst, stylesInPage, versionInPage, withoutUnused} from './build/firstPage.ts';
import {installable} from './build/installable.ts';
import {licences, noteWorkOfOthers} from './build/licences.ts';
import {compressed, practiceServer} from './build/practiceServer.ts';
import {settings} from './build/settings.ts';
import packageJson from './package.json' with {type: 'json'};

const file = (path: string) => fileURLToPath(new URL(path, import.meta.url));

// Packages written for React Native keep their browser variants in files ending .web.js.
const extensions = ['.web.tsx', '.web.ts', '.web.js', '.tsx', '.ts', '.mjs', '.js', '.jsx', '.json'];
const define = {
  __DEV__: JSON.stringify(process.env.NODE_ENV !== 'production'),
  __APP_VERSION__: JSON.stringify(packageJson.version),
  global: 'globalThis',
};

/** The built app, walked as a member would. */
const walks = {
  // After the pieces: browsers that share the machine's cores with them are slow.
  sequence: {groupOrder: 1},
  testTimeout: 240_000,
  hookTimeout: 240_000,
  expect: {poll: {timeout: 60_000}},
};

const ofReact = /node_modules\/(react|react-dom|scheduler|react-native-web)\//;

/** Without a real organisation's servers the app practises: with the server that stands in for them. */
const practises = !process.env.VITE_API_BASE_URL;

/** Packages that Vite bundles ahead would each get a copy of the platform layer, with a state of its own. */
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
  // The packages that Vite bundles ahead need the same endings and names as our own code.
  optimizeDeps: {
    // Met late, by workers or once a page is opened; found only then, they would reload it in the middle of a test.
    include: [
      '@react-navigation/bottom-tabs',
      '@react-navigation/stack',
      '@tensorflow/tfjs-core',
      '@tensorflow/tfjs-backend-wasm',
      'mediabunny',
      'des.js',
      'onnxruntime-web/wasm',
      'react-dom',
      'three',
      'uqr',
      'virtua',
      'zxing-wasm/reader',
      'zxing-wasm/writer',
    ],
    rolldownOptions: {
      plugins: [onePlatform],
      resolve: {extensions},
      transform: {define: {...define, 'process.env.NODE_ENV': '"development"'}},
    },
  },
  worker: {format: 'es', plugins: () => [noteWorkOfOthers]},
  build: {
    // The oldest browsers of the README. `build/checkBrowsers.mjs` and `index.html` know them too.
    target: ['chrome109', 'firefox115', 'safari16.4'],
    chunkSizeWarningLimit: 1000,
    // Scripts name each other by names that stay, so that one that changes doesn't change all that import it.
    chunkImportMap: true,
    // Told also of a part that is a single file, the page can fetch it first.
    modulePreload: {resolveDependencies: (file, others) => (others.length ? others : [file])},
    rolldownOptions: {
      // Its package doesn't say so: the sign-in page uses two of its modules, and needn't wait for all.
      treeshake: {moduleSideEffects: [{test: /@react-navigation\/core/, sideEffects: false}]},
      output: {
        codeSplitting: {
          // What every start needs, in files that change about equally often.
          groups: [
            {name: 'react', tags: ['$initial'], test: ofReact, priority: 3},
            {name: 'navigation', tags: ['$initial'], test: /node_modules/, priority: 2},
            {name: 'app', tags: ['$initial'], priority: 1},
          ],
        },
      },
      // Packages name things that a browser lacks, and look whether they are there.
      checks: {moduleLevelDirective: false, importIsUndefined: false, ineffectiveDynamicImport: false},
    },
  },
  // What `docs/hosting.md` asks of every host.
  preview: {
    headers: {
      ...HEADERS,
      // A browser that remembered this would open nothing else on this computer without https.
      'Strict-Transport-Security': 'max-age=0',
    },
  },
  plugins: [
    settings,
    practises && practiceServer,
    compressed,
    process.env.HTTPS ? basicSsl() : null,
    stylesInPage,
    versionInPage(),
    withoutUnused,
    partsFetchedFirst,
    noteWorkOfOthers,
    licences,
    contentPolicy,
    installable(),
  ],
  test: {
    // Each file keeps a browser page or a whole browser busy, and more than one core.
    maxWorkers: '50%',
    reporters: ['default', ['json', {outputFile: 'node_modules/.cache/tests.json'}]],
    projects: [
      {
        // Single pieces, each in a page of its own, with the practice server inside that page.
        extends: true,
        test: {
          name: 'pieces',
          include: ['{src,server,practice}/**/*.test.{ts,tsx}'],
          setupFiles: 'src/platform/testing.ts',
          // Cameras and engines take their time on a busy machine.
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
      {test: {...walks, name: 'walks', include: ['e2e/**/*.test.ts'], globalSetup: 'e2e/build.ts'}},
      {
        // The main ones once more, in Chromium 109. It comes for Linux on common machines only.
        test: {
          ...walks,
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
