/**
 * What a member waits for: the compressed JavaScript of the first screen and the time until it can be
 * used, beside a bare app on the same libraries. Each start is a first visit, on a slow phone's processor
 * and a line of 1.6 megabits with 150 ms to the server and back.
 */
import {fileURLToPath} from 'node:url';
import {gzipSync} from 'node:zlib';
import {chromium} from 'playwright';
import {build, preview} from 'vite';

const STARTS = 5;
const LINE = {offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000};
const PROCESSOR_SLOWED = 4;
const MOST_KB = 300;

const bare = fileURLToPath(new URL('bare', import.meta.url));
const outDir = fileURLToPath(new URL('../node_modules/.cache/bare', import.meta.url));
const median = numbers => numbers.toSorted((a, b) => a - b)[Math.floor(numbers.length / 2)];

async function served(options) {
  await build({...options, logLevel: 'error'});
  const server = await preview({...options, preview: {port: 0}, logLevel: 'error'});
  return {address: server.resolvedUrls.local[0], close: () => server.close()};
}

async function start(browser, address, sign) {
  const context = await browser.newContext({viewport: {width: 360, height: 740}, serviceWorkers: 'block'});
  const page = await context.newPage();
  const phone = await context.newCDPSession(page);
  await phone.send('Network.enable');
  await phone.send('Network.emulateNetworkConditions', LINE);
  await phone.send('Emulation.setCPUThrottlingRate', {rate: PROCESSOR_SLOWED});
  const scripts = [];
  page.on('response', answer => {
    if (answer.request().resourceType() === 'script') scripts.push(answer.body());
  });
  const begun = performance.now();
  await page.goto(address, {waitUntil: 'commit'});
  await page.getByRole('button', {name: sign}).first().waitFor();
  const ms = performance.now() - begun;
  const kilobytes = (await Promise.all(scripts)).reduce((sum, body) => sum + gzipSync(body).length, 0) / 1000;
  await context.close();
  return {ms, kilobytes};
}

const browser = await chromium.launch({executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium'});
const rows = {};
for (const [name, options, sign] of [
  ['Quillmere', {}, 'Continue'],
  [
    'a bare app',
    {
      root: bare,
      build: {outDir, emptyOutDir: true},
      configFile: fileURLToPath(new URL('../vite.config.ts', import.meta.url)),
    },
    'Ready',
  ],
]) {
  const server = await served(options);
  const starts = [];
  for (let i = 0; i < STARTS; i++) starts.push(await start(browser, server.address, sign));
  await server.close();
  rows[name] = {
    'JavaScript, compressed KB': Math.round(starts[0].kilobytes),
    'usable after ms (median)': Math.round(median(starts.map(({ms}) => ms))),
  };
}
await browser.close();
console.log(`First screen, first visit, ${STARTS} starts each:`);
console.table(rows);
if (rows.Quillmere['JavaScript, compressed KB'] > MOST_KB) {
  console.error(`The first screen loads more than ${MOST_KB} KB of JavaScript.`);
  process.exitCode = 1;
}
