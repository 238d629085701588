/**
 * Measures how long a page with 3,000 rows takes to open, and how smoothly it scrolls: with all rows drawn, and as a
 * `LongList`. A short and a long conversation are measured too. The processor is as slow as a cheap phone's.
 */
import {chromium} from 'playwright';
import {runnerImport} from 'vite';
import {testBrowser} from '../browser.mjs';

const CPU_SLOWDOWN = 4;
const SCROLLED_MS = 3000;
const MAX_MS = 2000;

const {module} = await runnerImport('./soak/servePhone.ts');
const {address, close} = await module.servePhone('bench/list', async () => new Response(null, {status: 503}));
const browser = await chromium.launch({executablePath: testBrowser()});

async function measure(variant) {
  const context = await browser.newContext({viewport: {width: 360, height: 740}, serviceWorkers: 'block'});
  const page = await context.newPage();
  page.setDefaultTimeout(120_000);
  await page.goto(address);
  await page.waitForFunction(() => 'bench' in globalThis);
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', {rate: CPU_SLOWDOWN});
  const opened = await page.evaluate(shown => bench.open(shown), variant);
  const frames = await page.evaluate(ms => bench.scroll(ms), SCROLLED_MS);
  await context.close();
  return {'opens in ms': Math.round(opened), 'frames a second': Math.round(frames)};
}

const rows = {
  'drawn whole': await measure('allRows'),
  LongList: await measure('longList'),
  'a conversation of 50 messages': await measure('fewMessages'),
  'one of 5,000': await measure('manyMessages'),
};
await browser.close();
await close();
console.log('3,000 rows in a Screen, and conversations:');
console.table(rows);
if (rows.LongList['opens in ms'] > MAX_MS) {
  console.error(`A long list opens in more than ${MAX_MS} ms.`);
  process.exitCode = 1;
}
