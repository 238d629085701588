import {fileURLToPath} from 'node:url';
import type {Plugin} from 'vite';

/**
 * The page brings its style sheet along: asked for on its own, it would keep even the opening picture waiting for
 * another round trip.
 */
export const stylesInPage: Plugin = {
  name: 'styles-in-page',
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
 * The page tells the app which version it is. Built into the scripts, a new number alone would change files that
 * every phone has to load again.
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

/** What the libraries of the first screen bring along though no screen of the app uses it, with what stands for it. */
const unused = [
  [/react-native-web\/.*\/Animated(Flat|Section)List\.js$/, 'export default undefined'],
  [/@react-navigation\/elements\/.*\/Header\.js$/, 'export const Header = () => null'],
  [
    /@react-navigation\/bottom-tabs\/.*\/BottomTabBar\.js$/,
    'export const BottomTabBar = () => null; export const getTabBarHeight = () => 0',
  ],
] as const;

export const withoutUnused: Plugin = {
  name: 'without-unused',
  // The bare app of the measurements, which has a root of its own, takes the libraries as they come.
  apply: ({root}, {command}) => command === 'build' && !root?.endsWith('bare'),
  load: {
    filter: {id: unused.map(([file]) => file)},
    handler: id => unused.find(([file]) => file.test(id))?.[1],
  },
};

const fetchFirst = fileURLToPath(new URL('../src/platform/fetchFirst.ts', import.meta.url));

/** The scripts of what loads later are fetched before the browser is told to import them; `fetchFirst` says why. */
export const partsFetchedFirst: Plugin = {
  name: 'parts-fetched-first',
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
