/**
 * Measures how long after a press the screen shows anything, with real touches and a processor six times slower. A bare
 * page's button is measured too. With the folders of several builds, these are compared. They are pressed in turns, so
 * that a busy computer slows them all alike:
 *
 *     WALKS=tabs,voter ROUNDS=5 node bench/presses.mjs dist ../before/dist
 */
import {resolve} from 'node:path';
import {getRequestListener} from '@hono/node-server';
import {chromium} from 'playwright';
import {build, preview, runnerImport} from 'vite';
import {testBrowser} from '../browser.mjs';

const SLOWER = 6;
const ROUNDS = Number(process.env.ROUNDS ?? 3);
const FLAGS = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];
const sleep = ms => new Promise(done => setTimeout(done, ms));

const {module: practice} = await runnerImport('./server/app.ts');
const {module: camera} = await runnerImport('./e2e/camera.ts');

/** Makes some lists as long as they are in a large organisation. */
function enlarge({elections, walkLists}) {
  const ballot = elections.find(({title}) => title === 'Party leaders 2026');
  for (const {id} of ballot.positions.slice(0, 2)) {
    const sample = ballot.candidates.find(({positionId}) => positionId === id);
    for (let number = 0; number < 26; number += 1) {
      ballot.candidates.push({
        ...sample,
        id: `${id}-${number}`,
        fullName: `Candidate Number ${number}`,
        ballotNumber: 100 + number,
      });
    }
  }
  for (const {doors} of walkLists) {
    const [sample] = doors;
    for (let number = doors.length + 1; number <= 50; number += 1) {
      doors.push({...sample, id: `${sample.id}-${number}`, name: `Neighbour ${number}`, position: number});
    }
  }
}

/** Serves a built app with a practice server of its own. */
async function serve(outDir) {
  const server = practice.createServer();
  enlarge(server.world);
  const listen = getRequestListener(server.fetch, {overrideGlobalObjects: false});
  const answer = {
    name: 'larger-practice-server',
    enforce: 'pre',
    configurePreviewServer: ({middlewares}) => {
      middlewares.use((request, response, next) =>
        /^\/(api|ml)\//.test(request.url) ? listen(request, response) : next(),
      );
    },
  };
  const {resolvedUrls, close} = await preview({
    build: {outDir: resolve(outDir)},
    plugins: [answer],
    preview: {port: 0, strictPort: false},
    logLevel: 'error',
  });
  return {address: resolvedUrls.local[0], close};
}

/** Notes how long the browser takes from each press to the next picture. */
function notePresses() {
  globalThis.presses = [];
  new PerformanceObserver(list => {
    for (const {interactionId, duration} of list.getEntries()) if (interactionId) presses.push(duration);
  }).observe({type: 'event', durationThreshold: 16});
}

/** Opens a page on a slow phone. `press` returns how many milliseconds the screen took to show anything. */
async function openPage(browser, baseURL) {
  const phone = await browser.newContext({
    baseURL,
    viewport: {width: 360, height: 740},
    hasTouch: true,
    isMobile: true,
  });
  phone.setDefaultTimeout(20_000);
  await phone.addInitScript(notePresses);
  const page = await phone.newPage();
  await page.goto('/');
  const devTools = await phone.newCDPSession(page);
  const slowDown = rate => devTools.send('Emulation.setCPUThrottlingRate', {rate});
  const press = async target => {
    await target.waitFor();
    await sleep(500);
    await target.scrollIntoViewIfNeeded();
    const {x, y, width, height} = await target.boundingBox();
    const touchPoints = [{x: x + width / 2, y: y + height / 2}];
    await page.evaluate(() => presses.splice(0));
    await devTools.send('Input.dispatchTouchEvent', {type: 'touchStart', touchPoints});
    await sleep(70);
    await devTools.send('Input.dispatchTouchEvent', {type: 'touchEnd', touchPoints: []});
    await sleep(800);
    return page.evaluate(() => Math.max(0, ...presses));
  };
  return {page, devTools, slowDown, press, close: () => phone.close()};
}

/** Signs a sample member in on a slow phone. */
async function openPhone(browser, baseURL) {
  const phone = await openPage(browser, baseURL);
  const {page} = phone;
  await page.getByLabel('Phone number').fill('0700 000 001');
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByRole('button', {name: '2', exact: true}).waitFor();
  await page.keyboard.type('2638');
  await page.keyboard.press('Enter');
  await page.getByRole('alertdialog').getByRole('button', {name: 'Not now'}).click();
  await phone.slowDown(SLOWER);
  return {
    ...phone,
    /** Presses the last element with this role and name. If the press has a title, `note` gets it with the milliseconds. */
    press: async (role, name, title, note) => {
      const ms = await phone.press(page.getByRole(role, {name}).last());
      if (title) note?.(title, ms);
    },
  };
}

/** Each walk is one way through the app. It ends where it can begin again, except for the voter’s. */
const walks = {
  async tabs({press}) {
    await press('tab', /^Elections/, 'tab Elections');
    await press('tab', /^Identity/, 'tab Identity');
    await press('tab', /^Profile/, 'tab Profile');
    await press('tab', /^Home/, 'tab Home');
  },
  async elections({press}) {
    await press('tab', /^Elections/);
    await press('button', /^Details of Policy council/, 'an election’s page');
    await press('button', 'Back', 'back to the elections');
  },
  async messages({page, press}) {
    await press('button', /^Messages/, 'home’s tile Messages');
    await press('tab', 'Support tickets', 'inbox: tab Support tickets');
    await press('tab', 'Messages', 'inbox: tab Messages');
    await press('radio', 'Unread', 'inbox: Unread');
    await press('radio', 'All', 'inbox: All');
    await press('button', /^Kangemi volunteers/, 'a conversation');
    await page.getByRole('textbox').last().fill('Asante sana!');
    await press('button', 'Send', 'send a message');
    await press('button', 'Back', 'back to the inbox');
    await press('button', 'Back', 'back to home');
  },
  async canvasser({press}) {
    await press('button', /^Canvass/, 'home’s tile Canvass');
    await press('button', /^Kangemi, market/, '50 doors');
    await press('button', /^Baraka Musyoka/, 'a door');
    await press('button', 'Not home', 'an outcome');
    await press('button', 'Save', 'Save, and the next door');
    await press('button', 'Back', 'back to the doors');
    await press('button', 'Back', 'back to the walk lists');
    await press('button', 'Back');
  },
  async agent({press}) {
    await press('button', /^Agent/, 'home’s tile Agent');
    await press('button', /^My post/, 'an agent’s post');
    await press('button', 'Back', 'back to the agent’s home');
    await press('button', /^Turnout/, 'turnout');
    await press('button', '7', 'a digit of the turnout');
    await press('button', 'Back');
    await press('button', 'Back');
  },
  async voter({page, press, slowDown}) {
    await slowDown(1);
    await camera.lookIntoCamera(page, {withCard: false});
    await camera.showCardToCamera(page, 'front-easy-004');
    for (const name of ['Vote now', 'Start the face re-check', 'Check my ID and open the ballot']) {
      await page.getByRole('button', {name}).last().click();
    }
    await page.getByRole('radio').first().waitFor();
    await slowDown(SLOWER);
    await press('radio', /Number 1,/, 'a mark, 30 candidates');
    await press('radio', /Number 2,/, 'a mark, 30 candidates');
    await press('button', /^Next: /, 'next race, 30 candidates');
    await press('radio', /Number 1,/);
    await press('button', /^Next: /, 'next race, 3 candidates');
    await page.getByRole('radio').first().click();
    await press('button', 'Review and cast', 'Review');
    await press('link', /^Change/, 'Change');
  },
};

/** Presses the button of a page that has nothing else on it. */
async function pressBareButton(browser) {
  const bare = {
    root: resolve(import.meta.dirname, 'bare'),
    configFile: resolve(import.meta.dirname, '../vite.config.ts'),
    resolve: {alias: {'react-native': 'react-native-web'}},
    build: {outDir: resolve('node_modules/.cache/bare'), emptyOutDir: true},
    logLevel: 'error',
  };
  await build(bare);
  const server = await preview({...bare, preview: {port: 0}});
  const phone = await openPage(browser, server.resolvedUrls.local[0]);
  await phone.slowDown(SLOWER);
  const times = [];
  for (let round = 0; round < ROUNDS; round += 1)
    times.push(await phone.press(phone.page.getByRole('button')));
  await phone.close();
  await server.close();
  return times;
}

const median = numbers => numbers.toSorted((a, b) => a - b)[numbers.length >> 1];

if (process.argv.length === 2) await build({logLevel: 'error'});
const folders = process.argv.length === 2 ? ['dist'] : process.argv.slice(2);
const chosen = process.env.WALKS?.split(',') ?? Object.keys(walks);
const servers = await Promise.all(folders.map(serve));
const times = folders.map(() => ({}));
const browser = await chromium.launch({executablePath: testBrowser(), args: FLAGS});
for (let round = 0; round < ROUNDS; round += 1) {
  for (const walk of chosen) {
    for (const [at, {address}] of servers.entries()) {
      const note = (name, ms) => {
        times[at][name] = [...(times[at][name] ?? []), ms];
      };
      const phone = await openPhone(browser, address);
      // On the first walk, the pages still load their code.
      if (walk !== 'voter') await walks[walk](phone);
      await walks[walk]({...phone, press: (role, name, title) => phone.press(role, name, title, note)});
      await phone.close();
    }
  }
}
const bare = median(await pressBareButton(browser));
await browser.close();
await Promise.all(servers.map(({close}) => close()));
const rows = {'a bare page’s button': Object.fromEntries(folders.map(folder => [folder, bare]))};
for (const name of Object.keys(times[0])) {
  rows[name] = Object.fromEntries(folders.map((folder, at) => [folder, median(times[at][name])]));
}
console.log('Milliseconds from a press to the next picture, on a processor six times slower:');
console.table(rows);
