/**
 * Measures how many photos of cards the app reads correctly, and how fast, while the camera's preview runs. A photo
 * counts if all four check digits are right and the names are exact. The slowed processor is like a cheap phone's.
 */
import {existsSync} from 'node:fs';
import {readFile} from 'node:fs/promises';
import {join} from 'node:path';
import {fileURLToPath} from 'node:url';
import {chromium} from 'playwright';
import {build, preview} from 'vite';
import {testBrowser} from '../browser.mjs';
import {drawCards} from '../practice/specimens/draw/drawCards.mjs';
import {filmCard} from '../practice/specimens/draw/filmCard.mjs';
import {slowPages} from './reading/slowPages.mjs';

const CPU_SLOWDOWN = 6;
/** Fewer photos, since the slowed processor takes long. They are enough for a median. */
const SLOW_PHOTOS = 30;

const file = path => fileURLToPath(new URL(path, import.meta.url));
const cache = file('../node_modules/.cache/reading');
const median = numbers => Math.round(numbers.toSorted((a, b) => a - b)[numbers.length >> 1]);

async function cardsOf(level) {
  const folder = level === 'given' ? file('../practice/specimens/cards') : join(cache, level);
  const list = join(folder, 'expected.json');
  if (!existsSync(list)) await drawCards(folder, {level});
  const cards = JSON.parse(await readFile(list, 'utf8')).filter(({side}) => side === 'back');
  return Promise.all(
    cards.map(async card => ({...card, photo: await readFile(join(folder, card.file), 'base64')})),
  );
}

async function readAll(page, cards) {
  const times = [];
  let whole = 0;
  for (const {photo, surname, givenNames} of cards) {
    const {read, ms} = await page.evaluate(async base64 => {
      const answer = await fetch(`data:image/jpeg;base64,${base64}`);
      return window.readPhoto(await answer.blob());
    }, photo);
    times.push(ms);
    if (read?.mrz_valid && read.full_name === `${surname} ${givenNames}`) whole++;
  }
  return {photos: cards.length, 'read whole': whole, ms: median(times)};
}

const outDir = join(cache, 'pages');
await build({
  configFile: file('../practice/vite.config.ts'),
  build: {outDir, emptyOutDir: true},
  logLevel: 'error',
});
const server = await preview({configFile: false, base: '/practice/', build: {outDir}, preview: {port: 0}});
const sets = {};
for (const level of ['given', 'middling', 'hard']) sets[level] = await cardsOf(level);

// The camera sees one of the cards all the time.
const film = join(cache, 'camera.mjpeg');
await filmCard(file('../practice/specimens/cards/back-easy-001.jpg'), film);
const browser = await chromium.launch({
  executablePath: testBrowser(),
  args: [
    '--use-fake-device-for-media-stream',
    '--use-fake-ui-for-media-stream',
    `--use-file-for-fake-video-capture=${film}`,
  ],
});
const page = await browser.newPage({viewport: {width: 412, height: 900}});
await page.goto(`${new URL('/practice/reading/index.html?show=preview', server.resolvedUrls.local[0])}`);
await page.waitForFunction(() => document.querySelector('video')?.currentTime > 1);
await readAll(page, sets.given.slice(0, 3)); // loads the engine

const rows = {};
for (const [level, cards] of Object.entries(sets)) rows[level] = await readAll(page, cards);
const stopSlowing = await slowPages(browser, CPU_SLOWDOWN);
for (const level of ['middling', 'hard']) {
  rows[`${level}, ${CPU_SLOWDOWN} times slower`] = await readAll(page, sets[level].slice(0, SLOW_PHOTOS));
}
stopSlowing();
console.table(rows);
await browser.close();
await server.close();
