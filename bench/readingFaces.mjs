/**
 * Measures how many times a second the app can look for a face while the camera's preview runs and is recorded, and how
 * the page's memory grows. The slowed processor is like a cheap phone's. On a busy machine, compare only the
 * milliseconds of work for each look, which other programs hardly change.
 */
import {existsSync} from 'node:fs';
import {mkdir, readdir, readFile} from 'node:fs/promises';
import {join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {chromium} from 'playwright';
import {build, preview} from 'vite';
import {testBrowser} from '../browser.mjs';
import {filmHead} from '../practice/specimens/draw/filmHead.mjs';
import {slowPages} from './reading/slowPages.mjs';

const CPU_SLOWDOWN = 6;
const ROUNDS = 3;
const ROUND_MS = 10_000;
const MS_OF_A_TICK = 10;

const file = path => fileURLToPath(new URL(path, import.meta.url));
const cache = file('../node_modules/.cache/reading');
const film = join(cache, 'head.mjpeg');
await mkdir(cache, {recursive: true});
if (!existsSync(film)) await filmHead(film);

const outDir = join(cache, 'pages');
await build({
  configFile: file('../practice/vite.config.ts'),
  build: {outDir, emptyOutDir: true},
  logLevel: 'error',
});
const server = await preview({configFile: false, base: '/practice/', build: {outDir}, preview: {port: 0}});
const browser = await chromium.launch({
  executablePath: testBrowser(),
  args: [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${film}`,
  ],
});
const page = await browser.newPage({viewport: {width: 412, height: 900}});
await page.goto(`${new URL('/practice/reading/index.html?show=face', server.resolvedUrls.local[0])}`);
const reading = page.getByText('looks a second');
await reading.waitFor({timeout: 120_000});
const looksSoFar = () => page.evaluate(() => window.snapshotsRead);

/** Returns the page's memory in megabytes, and for how many milliseconds its worker has worked. */
async function usage() {
  const devTools = await browser.newBrowserCDPSession();
  const {processInfo} = await devTools.send('SystemInfo.getProcessInfo');
  const seen = await Promise.all(
    processInfo.filter(({type}) => type === 'renderer').map(({id}) => usageOf(id)),
  );
  return seen.toSorted((a, b) => b.worked - a.worked)[0];
}

async function usageOf(id) {
  const read = path => readFile(`/proc/${id}/${path}`, 'utf8').catch(() => '');
  const MB = Math.round(/VmRSS:\s+(\d+)/.exec(await read('status'))?.[1] / 1024);
  let worked = 0;
  for (const thread of await readdir(`/proc/${id}/task`)) {
    const stat = await read(`task/${thread}/stat`);
    const [user, system] = stat.slice(stat.lastIndexOf(')')).split(' ').slice(12, 14).map(Number);
    if (stat.includes('(DedicatedWorker')) worked += (user + system) * MS_OF_A_TICK;
  }
  return {MB, worked};
}

const rows = {};
async function measure(name) {
  for (let round = 1; round <= ROUNDS; round++) {
    const before = await usage();
    const looksBefore = await looksSoFar();
    await new Promise(resolve => setTimeout(resolve, ROUND_MS));
    const looks = (await looksSoFar()) - looksBefore;
    const {MB, worked} = await usage();
    rows[`${name}, ${round}`] = {
      'looks a second': Math.round((looks / ROUND_MS) * 10_000) / 10,
      'ms of work a look': Math.round((worked - before.worked) / looks),
      MB,
    };
  }
}

rows.before = {MB: (await usage()).MB};
await measure('preview alone');
await page.getByRole('button', {name: 'Record meanwhile'}).click();
await measure('recording');
const stopSlowing = await slowPages(browser, CPU_SLOWDOWN);
await measure(`recording, ${CPU_SLOWDOWN} times slower`);
stopSlowing();
console.table(rows);
await browser.close();
await server.close();
