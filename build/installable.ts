import {build, type Plugin} from 'vite';
import {VitePWA} from 'vite-plugin-pwa';
import {ofPracticeServer} from './practiceServer.ts';

/** Only a build that names a push service has the service worker show its messages. */
const showsPushMessages = Boolean(process.env.VITE_PUSH_SERVICE);
const PUSH_SCRIPT = 'push.js';

export const pushMessages: Plugin = {
  name: 'push-messages',
  apply: () => showsPushMessages,
  async generateBundle() {
    // Service workers take no modules everywhere, so this one is a script by itself.
    const built = await build({
      configFile: false,
      logLevel: 'warn',
      build: {
        write: false,
        lib: {entry: 'src/platform/push/messages.worker.ts', formats: ['iife'], name: 'push'},
      },
    });
    const [script] = Array.isArray(built) ? built.flatMap(({output}) => output) : [];
    if (script?.type !== 'chunk') throw new Error('The script for push messages is missing.');
    this.emitFile({type: 'asset', fileName: PUSH_SCRIPT, source: script.code});
  },
};

/** What members install. Engines and practice pages are fetched by those who open them. */
export const installable = VitePWA({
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
    importScripts: showsPushMessages ? [PUSH_SCRIPT] : [],
    // The first visit is kept too, with the engines that it used.
    clientsClaim: true,
    globPatterns: ['**/*.{js,css,html,woff2}', 'icons/shield.svg'],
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
