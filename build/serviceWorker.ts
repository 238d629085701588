import {createHash} from 'node:crypto';
import {readdir, readFile, writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import {build, normalizePath, type Plugin, type ResolvedConfig} from 'vite';
import type {BuiltFiles} from '../src/platform/serviceWorker/cachedFiles.ts';
import {checksumOf} from '../src/platform/serviceWorker/checksum.ts';

/** Phones cache files that match CACHED_ONCE_USED at their first use, and all others that match CACHED at once. */
const CACHED = /^(index\.html|icons\/shield\.svg|assets\/.*\.(js|css|woff2))$/;
const CACHED_ONCE_USED = /^assets\/.*\.(wasm|bin)$/;

async function builtFiles(folder: string): Promise<BuiltFiles> {
  // On Windows, paths have backslashes, which addresses never have.
  const names = (await readdir(folder, {recursive: true})).map(normalizePath);
  const files = await Promise.all(
    names
      .filter(name => CACHED.test(name) || CACHED_ONCE_USED.test(name))
      .sort()
      .map(async name => {
        const bytes = await readFile(join(folder, name));
        const entry = [await checksumOf(bytes), Math.ceil(bytes.length / 1024)] as const;
        return [`/${name}`, CACHED_ONCE_USED.test(name) ? [...entry, 1] : [...entry]] as const;
      }),
  );
  return Object.fromEntries(files) as BuiltFiles;
}

/**
 * Adds up to 4,095 blanks to a file, so that its size differs with each release. The page and the service worker have
 * the same names in every release, and many hosts notice a changed file only by its date and size. If the date were the
 * same too, phones would never get the new release.
 */
function withVaryingSize(text: string) {
  const checksum = createHash('sha256').update(text).digest('hex');
  return text + ' '.repeat(Number.parseInt(checksum.slice(0, 3), 16));
}

/** Makes the app's service worker. It knows the checksum of each file that phones cache. */
export const serviceWorker = (): Plugin => {
  let config: ResolvedConfig;
  return {
    name: 'service-worker',
    apply: 'build',
    configResolved: resolved => {
      config = resolved;
    },
    writeBundle: {
      order: 'post',
      sequential: true,
      async handler({dir = ''}) {
        const page = join(dir, 'index.html');
        await writeFile(page, withVaryingSize(await readFile(page, 'utf8')));
        // Not every browser accepts a module as service worker, so this one is built as a single script.
        const built = await build({
          configFile: false,
          logLevel: 'warn',
          define: {__BUILT_FILES__: JSON.stringify(await builtFiles(dir))},
          build: {
            write: false,
            target: config.build.target,
            lib: {entry: 'src/platform/serviceWorker/app.worker.ts', formats: ['iife'], name: 'app'},
          },
        });
        const [script] = Array.isArray(built) ? built.flatMap(({output}) => output) : [];
        if (script?.type !== 'chunk') throw new Error('The service worker is missing.');
        await writeFile(join(dir, 'sw.js'), withVaryingSize(script.code));
      },
    },
  };
};
