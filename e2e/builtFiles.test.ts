import {readFile} from 'node:fs/promises';
import {fileURLToPath} from 'node:url';
import {gzipSync} from 'node:zlib';
import {build} from 'vite';
import {expect, test, vi} from 'vitest';
import {appAddress} from './phone';

/** Builds the app with this version, and returns the compressed size of each file that every phone keeps. */
async function keptFiles(version: string, buildNumber: string) {
  const outDir = fileURLToPath(new URL(`../node_modules/.cache/versions/${version}/`, import.meta.url));
  vi.stubEnv('VITE_BUILD_NUMBER', buildNumber);
  await build({
    logLevel: 'error',
    define: {__APP_VERSION__: JSON.stringify(version)},
    build: {outDir, emptyOutDir: true},
  });
  const worker = await readFile(`${outDir}sw.js`, 'utf8');
  const cachedFiles = [...worker.matchAll(/"\/([^"]+)":\[.([^`"']+).,\d+\]/g)];
  expect(cachedFiles.length).toBeGreaterThan(20);
  return new Map(
    await Promise.all(
      [['', 'sw.js', version], ...cachedFiles].map(
        async ([, name, checksum]) =>
          [`${name} ${checksum}`, gzipSync(await readFile(outDir + name)).length] as const,
      ),
    ),
  );
}

test('an update that changes only the version number costs a phone less than 24 KB', async () => {
  vi.stubEnv('NODE_ENV', 'production');
  const before = await keptFiles('1.0.1', '101');
  const after = await keptFiles('1.0.2', '102');
  const loaded = [...after].filter(([file]) => !before.has(file));
  expect(loaded.some(([file]) => file.startsWith('index.html'))).toBe(true);
  expect(loaded.reduce((sum, [, size]) => sum + size, 0)).toBeLessThan(24_000);
});

test.each([
  ['a package', /^react-dom .*\nSource: https:\/\/github\.com\/react\/react\n\nMIT License/m],
  ['a package that a worker uses', /^@tensorflow\/tfjs-core .*\nSource: .*\n\nCopyright \(c\) Google/m],
  ['a font', /^@fontsource-variable\/archivo .*\nSource: .*\n\nCopyright.*\n(.*\n)*.*SIL OPEN FONT LICENSE/m],
  ['the neural networks', /MediaPipe's networks.*Apache License/s],
])('the delivered app carries the licence of %s', async (_, licence) => {
  const answer = await fetch(new URL('/licences.txt', await appAddress()));
  expect(await answer.text()).toMatch(licence);
});
