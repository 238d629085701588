/**
 * Measures how long a member waits when she hands work to the queue, and how long the queue takes to start, with few
 * and with many jobs already on the phone. There is no signal, and the processor is as slow as a cheap phone's.
 */
import {chromium} from 'playwright';
import {runnerImport} from 'vite';
import {testBrowser} from '../browser.mjs';

const ADDED = 20;
const CPU_SLOWDOWN = 4;
const MAX_MS = 100;

const {module} = await runnerImport('./soak/servePhone.ts');
const {address, close} = await module.servePhone(
  'bench/queue',
  async () => new Response(null, {status: 503}),
);
const browser = await chromium.launch({executablePath: testBrowser()});
const median = numbers => Math.round(numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)]);

async function open(context) {
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Emulation.setCPUThrottlingRate', {rate: CPU_SLOWDOWN});
  await page.goto(address);
  await page.waitForFunction(() => 'bench' in globalThis);
  await page.evaluate(() => bench.signIn());
  return page;
}

async function measure(waiting) {
  const context = await browser.newContext();
  const before = await open(context);
  await before.evaluate(count => bench.leaveWaiting(count), waiting);
  await before.close();
  const page = await open(context);
  const started = await page.evaluate(() => bench.start());
  const added = [];
  const withPhoto = [];
  for (let i = 0; i < ADDED; i++) {
    added.push(await page.evaluate(() => bench.add()));
    withPhoto.push(await page.evaluate(() => bench.addWithPhoto()));
  }
  await context.close();
  return {
    'start, ms': Math.round(started),
    'add a job, ms (median)': median(added),
    'add a job with a photo, ms (median)': median(withPhoto),
  };
}

const rows = {'10 waiting': await measure(10), '1,000 waiting': await measure(1000)};
await browser.close();
await close();
console.log(`The job queue, ${ADDED} jobs added:`);
console.table(rows);
if (rows['1,000 waiting']['add a job, ms (median)'] > MAX_MS) {
  console.error(`Adding a job takes more than ${MAX_MS} ms.`);
  process.exitCode = 1;
}
