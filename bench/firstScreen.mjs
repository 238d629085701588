/**
 * Measures a member's first visit: how long until something is drawn, and until the largest part of the first screen is
 * drawn. A bare app on the same libraries is measured too. Each start has a slow phone's processor and a connection of
 * 1.6 Mbit/s with 150 ms latency. The best start counts, since a busy machine can only make a start slower.
 */
import {fileURLToPath} from 'node:url';
import {gzipSync} from 'node:zlib';
import {chromium} from 'playwright';
import {build, preview} from 'vite';
import {testBrowser} from '../browser.mjs';

const STARTS = Number(process.env.STARTS ?? 7);
const CONNECTION = {offline: false, latency: 150, downloadThroughput: 200_000, uploadThroughput: 90_000};
const CPU_SLOWDOWN = 4;
const MAX_KB = 200;
const DRAWN_WITHIN_MS = 1000;

const file = path => fileURLToPath(new URL(path, import.meta.url));

async function buildAndServe(options) {
  await build({...options, logLevel: 'error'});
  return preview({...options, preview: {port: 0}, logLevel: 'error'});
}

async function measureStart(browser, address, firstButton) {
  const context = await browser.newContext({viewport: {width: 360, height: 740}, serviceWorkers: 'block'});
  const page = await context.newPage();
  const devTools = await context.newCDPSession(page);
  await devTools.send('Network.enable');
  await devTools.send('Network.emulateNetworkConditions', CONNECTION);
  await devTools.send('Emulation.setCPUThrottlingRate', {rate: CPU_SLOWDOWN});
  const scripts = [];
  page.on('response', answer => {
    if (answer.request().resourceType() === 'script') scripts.push(answer.body());
  });
  await page.goto(address, {waitUntil: 'commit'});
  await page.getByRole('button', {name: firstButton}).first().waitFor();
  // The app now loads its next screens in advance. Their scripts don't count, and may still be loading at the end.
  page.removeAllListeners('response');
  // Use the browser's own times, since Playwright takes longer to find a button in a large page.
  const paintOf = (type, name) =>
    page.evaluate(
      ([type, name]) =>
        new Promise(resolve => {
          new PerformanceObserver(paints => {
            const paint = paints.getEntries().findLast(entry => !name || entry.name === name);
            if (paint) resolve(paint.startTime);
          }).observe({type, buffered: true});
        }),
      [type, name],
    );
  const drawn = await paintOf('paint', 'first-contentful-paint');
  const largestDrawn = await paintOf('largest-contentful-paint');
  const bytes = (await Promise.all(scripts)).reduce((sum, body) => sum + gzipSync(body).length, 0);
  await context.close();
  return {bytes, drawn, largestDrawn};
}

const apps = [
  {name: 'Quillmere', firstButton: 'Continue', server: await buildAndServe({})},
  {
    name: 'a bare app',
    firstButton: 'Ready',
    server: await buildAndServe({
      root: file('bare'),
      resolve: {alias: {'react-native': 'react-native-web'}},
      build: {outDir: file('../node_modules/.cache/bare'), emptyOutDir: true},
      configFile: file('../vite.config.ts'),
    }),
  },
].map(app => ({...app, starts: []}));

const browser = await chromium.launch({executablePath: testBrowser()});
for (let i = 0; i < STARTS; i++) {
  for (const {server, firstButton, starts} of apps) {
    starts.push(await measureStart(browser, server.resolvedUrls.local[0], firstButton));
  }
}
await browser.close();
await Promise.all(apps.map(({server}) => server.close()));

const best = (starts, value) => Math.round(Math.min(...starts.map(start => start[value])));
const [ours, bare] = apps.map(({starts}) => ({
  // The start with the fewest bytes counts. On a busy machine, scripts of the next screens may arrive before the button
  // shows, and would be counted too.
  'JavaScript, compressed KB': Math.round(best(starts, 'bytes') / 1000),
  'drawn after ms': best(starts, 'drawn'),
  'largest part drawn after ms': best(starts, 'largestDrawn'),
}));
console.log(`First screen, first visit, the best of ${STARTS} starts each:`);
console.table({Quillmere: ours, 'a bare app': bare});

const faults = [
  ours['JavaScript, compressed KB'] > MAX_KB &&
    `The first screen loads more than ${MAX_KB} KB of JavaScript.`,
  ours['drawn after ms'] > DRAWN_WITHIN_MS && `Nothing is drawn for ${DRAWN_WITHIN_MS} ms.`,
].filter(Boolean);
for (const fault of faults) console.error(fault);
if (faults.length) process.exitCode = 1;
