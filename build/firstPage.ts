import {fileURLToPath} from 'node:url';
import type {Plugin} from 'vite';

/**
 * Puts the style sheet into the page. As a file of its own, it would take one more request before anything is drawn.
 */
export const inlineStyles: Plugin = {
  name: 'inline-styles',
  transformIndexHtml: {
    order: 'post',
    handler: (page, {bundle = {}}) =>
      page.replace(/<link rel="stylesheet"[^>]* href="\/([^"]+)">/g, (link, name) => {
        const sheet = bundle[name];
        return sheet?.type === 'asset' ? `<style>${sheet.source}</style>` : link;
      }),
  },
};

/**
 * Puts the version into the page, where the app reads it. In a script, a new version number alone would change the
 * file, and every phone would have to load it again.
 */
export function versionInPage(): Plugin {
  let version = '';
  return {
    name: 'version-in-page',
    configResolved: ({define, env}) => {
      version = [JSON.parse(define?.__APP_VERSION__ ?? '""'), env.VITE_BUILD_NUMBER]
        .filter(Boolean)
        .join(' ');
    },
    transformIndexHtml: () => [{tag: 'meta', attrs: {name: 'version', content: version}}],
  };
}

/** Modules that come with the libraries of the first screen but are never used, and what replaces them. */
const unusedModules = [
  [/react-native-web\/.*\/Animated(Flat|Section)List\.js$/, 'export default undefined'],
  [/@react-navigation\/elements\/.*\/Header\.js$/, 'export const Header = () => null'],
  [
    /@react-navigation\/bottom-tabs\/.*\/BottomTabBar\.js$/,
    'export const BottomTabBar = () => null; export const getTabBarHeight = () => 0',
  ],
] as const;

export const dropUnusedModules: Plugin = {
  name: 'drop-unused-modules',
  // The bare app in `bench` measures the libraries as they come.
  apply: ({root}, {command}) => command === 'build' && !root?.endsWith('bare'),
  load: {
    filter: {id: unusedModules.map(([file]) => file)},
    handler: id => unusedModules.find(([file]) => file.test(id))?.[1],
  },
};

const fetchFirst = fileURLToPath(new URL('../src/platform/fetchFirst.ts', import.meta.url));

/** Fetches the scripts of a lazy part before the browser imports them. `src/platform/fetchFirst.ts` says why. */
export const fetchPartsFirst: Plugin = {
  name: 'fetch-parts-first',
  apply: 'build',
  transform: {
    filter: {id: /vite\/preload-helper/},
    handler: code => {
      const renamed = code.replace('export const __vitePreload =', 'const preload =');
      if (renamed === code) throw new Error('Vite loads later parts in another way now.');
      return `import {fetchFirst} from ${JSON.stringify(fetchFirst)};
${renamed};
export const __vitePreload = (load, files, from) => fetchFirst(files).then(() => preload(load, files, from));`;
    },
  },
};
