import {cp, readdir, readFile, rm, writeFile} from 'node:fs/promises';
import {fileURLToPath} from 'node:url';
import type {Page, Route} from 'playwright';
import {build, normalizePath} from 'vite';
import {beforeAll, beforeEach, expect, test, vi} from 'vitest';
import {createServer} from '../server/app';
import {newPhone, openApp, signIn} from './phone';
import {fileFrom, startServer} from './webHost';

const folder = (name: string) =>
  fileURLToPath(new URL(`../node_modules/.cache/releases/${name}/`, import.meta.url));
const site = folder('site');
const practice = createServer();
let address = '';

/** Builds two versions, which differ in the page and in its main script. */
beforeAll(async () => {
  vi.stubEnv('NODE_ENV', 'production');
  for (const version of ['1.0.1', '1.0.2']) {
    vi.stubEnv('VITE_WEB_ADDRESS', `${version}.example`);
    const define = {__APP_VERSION__: JSON.stringify(version)};
    await build({logLevel: 'error', define, build: {outDir: folder(version), emptyOutDir: true}});
  }
  vi.unstubAllEnvs();
  address = await startServer(async request => {
    const {pathname} = new URL(request.url);
    if (/^\/(api|ml)\//.test(pathname)) return practice.fetch(request);
    // Like many hosts, this one answers unknown addresses with the app's page.
    return (
      (await fileFrom(site, request)) ??
      new Response((await fileFrom(site, new Request(new URL('/', request.url))))!.body, {
        headers: {'Content-Type': 'text/html', 'Cache-Control': 'max-age=31536000, immutable'},
      })
    );
  });
});
beforeEach(() => rm(site, {recursive: true, force: true}));

const upload = (version: string, filter = (_file: string) => true) =>
  cp(folder(version), site, {
    recursive: true,
    filter: file => filter(normalizePath(file.replace(folder(version), ''))),
  });
const mainScript = async (version: string) =>
  (await readdir(`${folder(version)}assets`)).find(name => /^index-.*\.js$/.test(name))!;

async function restart(page: Page) {
  await page.reload();
  await page.getByLabel('Phone number').waitFor();
}
const versionOf = (page: Page) => page.locator('meta[name="version"]').getAttribute('content');
/** Looks for a new version. Returns 'waits' if one is ready to start. */
const checkForUpdate = (page: Page) =>
  page.evaluate(async () => {
    const registration = (await navigator.serviceWorker.getRegistration())!;
    await registration.update();
    const {installing} = registration;
    while (installing?.state === 'installing') await new Promise(resolve => setTimeout(resolve, 50));
    return registration.waiting ? 'waits' : 'none';
  });

async function newPhoneWith(version: string, serviceWorkers: 'allow' | 'block' = 'allow') {
  await upload(version);
  const page = await openApp(await newPhone({baseURL: address, serviceWorkers}));
  if (serviceWorkers === 'allow') await page.evaluate(() => navigator.serviceWorker.ready);
  return page;
}

test.each([
  ['a script isn’t uploaded yet', (file: string, script: string) => file !== `assets/${script}`],
  ['the page is still the old one', (file: string) => file !== 'index.html'],
])('while %s, phones keep the old version, and update once the new one is complete', async (_, filter) => {
  const page = await newPhoneWith('1.0.1');
  const script = await mainScript('1.0.2');
  await upload('1.0.2', file => filter(file, script));
  expect(await checkForUpdate(page)).toBe('none');
  await restart(page);
  expect(await versionOf(page)).toBe('1.0.1');

  await upload('1.0.2');
  expect(await checkForUpdate(page)).toBe('waits');
  // The open page keeps its version, even for scripts that it loads only now.
  expect(await versionOf(page)).toBe('1.0.1');
  await page.getByRole('button', {name: 'Create an account'}).click();
  await page.getByRole('button', {name: 'Back'}).click();
  await restart(page);
  await expect.poll(() => versionOf(page)).toBe('1.0.2');
  await page.context().setOffline(true);
  await restart(page);
  expect(await versionOf(page)).toBe('1.0.2');
});

test('after a move as the hosting guide describes it, phones leave their copy of the app at its next start', async () => {
  const page = await newPhoneWith('1.0.1');
  const guide = await readFile(new URL('../docs/hosting.md', import.meta.url), 'utf8');
  await writeFile(`${site}sw.js`, /```js\n(.*?)```/s.exec(guide)![1]!);
  await writeFile(`${site}index.html`, '<title>Moved</title>');
  await page.reload();
  await expect.poll(() => page.title()).toBe('Moved');
  await page.reload();
  expect(await page.title()).toBe('Moved');
});

test('a newer version starts at once even if files are requested just as the older one ends', async () => {
  const page = await newPhoneWith('1.0.1');
  await upload('1.0.2');
  expect(await checkForUpdate(page)).toBe('waits');
  await page.addInitScript(() => {
    const {postMessage} = ServiceWorker.prototype;
    ServiceWorker.prototype.postMessage = function (message: unknown) {
      postMessage.call(this, message);
      for (let ms = 0; ms < 300; ms += 5) setTimeout(() => fetch('/icons/192.png'), ms);
    };
  });
  await restart(page);
  expect(await versionOf(page)).toBe('1.0.2');
});

test('a phone can make photos smaller offline, although it has never done so with this version', async () => {
  const page = await newPhoneWith('1.0.1');
  await restart(page);
  await page.context().setOffline(true);
  const files = await readdir(`${folder('1.0.1')}assets`);
  const worker = files.find(name => name.startsWith('vision.worker'));
  expect(await page.evaluate(async path => (await fetch(path)).ok, `/assets/${worker}`)).toBe(true);
});

test('an iPhone that has cut the open app off from its installed copy uses that copy again', async () => {
  await upload('1.0.1');
  const page = await openApp(await newPhone({baseURL: address, userAgent: 'AppleWebKit Safari'}));
  await page.evaluate(() => navigator.serviceWorker.ready);
  const isConnected = () => page.evaluate(() => navigator.serviceWorker.controller !== null);
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Page.reload', {ignoreCache: true});
  await page.getByLabel('Phone number').waitFor();
  expect(await isConnected()).toBe(false);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect.poll(isConnected).toBe(true);
});

test('a new phone that can’t load the main script offers to try again', async () => {
  const script = await mainScript('1.0.1');
  await upload('1.0.1', file => file !== `assets/${script}`);
  const page = await openApp(await newPhone({baseURL: address}));
  const tryAgain = page.getByRole('button', {name: 'Try again'});
  await tryAgain.waitFor();
  await upload('1.0.1');
  await tryAgain.click();
  await page.getByLabel('Phone number').waitFor();
});

test.each([
  ['can’t open its cache', true],
  ['gets no answer from its cache', false],
])('a browser that %s starts the app from the host', async (_, fails) => {
  const page = await newPhoneWith('1.0.1');
  const [worker] = page.context().serviceWorkers();
  await worker!.evaluate(fails => {
    CacheStorage.prototype.open = () =>
      fails ? Promise.reject(new Error('The files can’t be opened.')) : new Promise(() => {});
  }, fails);
  await restart(page);
  expect(await page.evaluate(() => navigator.serviceWorker.controller?.state)).toBe('activated');
});

test('if the host doesn’t respond, the app starts from the phone’s cache, even if that takes seconds', async () => {
  const page = await newPhoneWith('1.0.1');
  const [worker] = page.context().serviceWorkers();
  await worker!.evaluate(() => {
    const {open} = CacheStorage.prototype;
    CacheStorage.prototype.open = async function (name) {
      await new Promise(resolve => setTimeout(resolve, 3500));
      return open.call(this, name);
    };
    globalThis.fetch = () => new Promise(() => {});
  });
  await restart(page);
});

test('Retry reloads the app if a screen’s script can’t be loaded, unless the member has gone to another tab', async () => {
  const page = await newPhoneWith('1.0.1', 'block');
  await signIn(page);
  const phone = page.context();
  await phone.route(/InboxScreen/, script => script.abort());
  const messages = page.getByRole('button', {name: /^Messages/});
  await messages.click();
  const retry = page.getByRole('button', {name: 'Retry'});
  await phone.setOffline(true);
  await retry.click();
  await retry.waitFor();
  await phone.setOffline(false);
  // If the member has gone to another tab before the host answers, the app must not reload.
  const requested = new Promise<Route>(resolve => void page.route('/', resolve, {times: 1}));
  await retry.click();
  await page.getByRole('tab', {name: 'Profile'}).click();
  const answered = page.waitForResponse('/');
  await (await requested).continue();
  await answered;
  await page.getByRole('tab', {name: 'Home'}).click();
  await retry.waitFor();
  const loaded = page.waitForEvent('load');
  await retry.click();
  await loaded;
  await phone.unroute(/InboxScreen/);
  await messages.click();
  await page.getByRole('heading', {name: 'Messages'}).waitFor();
});

/** The service worker of old versions. It cached files without checking them, and named its caches differently. */
const oldServiceWorker = (files: string[]) => `
  const opening = caches.open('workbox-precache-v2-' + registration.scope);
  addEventListener('install', event => event.waitUntil(opening.then(cache => cache.addAll(${JSON.stringify(files)}))));
  addEventListener('activate', event => event.waitUntil(clients.claim()));
  addEventListener('message', ({data}) => data.type === 'SKIP_WAITING' && skipWaiting());
  addEventListener('fetch', event => {
    const {pathname} = new URL(event.request.url);
    if (!/^.(assets|$)/.test(pathname)) return;
    event.respondWith(caches.match(pathname).then(cached => cached ?? fetch(event.request)));
  });`;

/** Sets the phone's storage limit to what the app stores now, times `factor`, plus 20 KB. */
async function limitStorage(page: Page, factor = 1) {
  const {usage = 0} = await page.evaluate(() => navigator.storage.estimate());
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Storage.overrideQuotaForOrigin', {
    origin: address,
    quotaSize: usage * factor + 20_000,
  });
}

test.each([
  ['the main script', 'its next start', /^index-.*\.js$/],
  ['the script of a screen', 'its second start', /^RegisterScreen-.*\.js$/],
])('a full phone with a page cached in place of %s updates by %s', async (_, start, replaced) => {
  await upload('1.0.1');
  const assets = await readdir(`${folder('1.0.1')}assets`);
  const scripts = assets.filter(name => /\.(js|css)$/.test(name)).map(name => `/assets/${name}`);
  await writeFile(`${site}sw.js`, oldServiceWorker(['/', ...scripts]));
  const page = await openApp(await newPhone({baseURL: address}));
  await page.getByLabel('Phone number').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready);
  const visionWorker = `/assets/${assets.find(name => name.startsWith('vision.worker'))}`;
  await page.evaluate(
    async ([script, visionWorker]) => {
      const pageResponse = () => new Response('<!doctype html>', {headers: {'Content-Type': 'text/html'}});
      for (const name of await caches.keys()) await (await caches.open(name)).put(script!, pageResponse());
      await (await caches.open('engines')).put(visionWorker!, pageResponse());
    },
    [`/assets/${assets.find(name => replaced.test(name))}`, visionWorker],
  );
  await limitStorage(page);

  await upload('1.0.2');
  await page.reload();
  if (start === 'its second start') {
    await checkForUpdate(page);
    await restart(page);
  }
  await page.getByRole('button', {name: 'Create an account'}).click();
  await page.getByRole('button', {name: 'Back'}).waitFor();
  expect(await versionOf(page)).toBe('1.0.2');
  expect(
    await page.evaluate(async path => (await (await fetch(path)).text()).length, visionWorker),
  ).toBeGreaterThan(100_000);
  // On a busy phone, the app may start before the new version has deleted the old caches.
  await expect.poll(() => page.evaluate(() => caches.keys())).toEqual(['quillmere-app']);
});

test('a phone with room for only half of the app caches none of it, which leaves room for the member’s own data', async () => {
  await upload('1.0.1');
  const page = await (await newPhone({baseURL: address})).newPage();
  const devTools = await page.context().newCDPSession(page);
  await devTools.send('Storage.overrideQuotaForOrigin', {origin: address, quotaSize: 600_000});
  await page.goto('/');
  const outcome = await page.evaluate(async () => {
    const {installing} = await navigator.serviceWorker.register('/sw.js');
    while (installing?.state === 'installing') await new Promise(resolve => setTimeout(resolve, 50));
    const cachedFiles = await (await caches.open('quillmere-app')).keys();
    return {workerState: installing?.state, files: cachedFiles.length};
  });
  expect(outcome).toEqual({workerState: 'redundant', files: 0});
});

/** Returns a list to which each percentage is added that the service worker reports while it loads a new version. */
async function loadingPercentages(page: Page) {
  const percentages: number[] = [];
  // The page reloads right after the last percentage, so it can't keep the list itself.
  await page.exposeFunction('addPercentage', (percentage: number) => percentages.push(percentage));
  await page.evaluate(() => {
    const {addPercentage} = window as unknown as {addPercentage: (percentage: number) => void};
    new BroadcastChannel('quillmere.loading').onmessage = ({data}) => addPercentage(data);
  });
  return percentages;
}

const requiredRelease = {
  versionName: '1.0.2',
  versionCode: 1002,
  minSupportedVersionCode: 1002,
  releaseNotes: '',
};

test.each([
  ['caches the app', 'allow', null],
  ['has no room to cache a second version', 'allow', 1],
  ['has no room left to cache any version', 'allow', 0.5],
  ['caches nothing', 'block', null],
] as const)(
  'in a browser that %s, a member installs a required update with one press',
  async (_, serviceWorkers, storageFactor) => {
    const page = await newPhoneWith('1.0.1', serviceWorkers);
    practice.world.release = requiredRelease;
    await signIn(page);
    await page.getByText('Update required — version 1.0.2').waitFor();
    const updateNow = page.getByRole('button', {name: 'Update now'});
    await updateNow.click();
    await page.getByText("The new version isn't ready for this phone yet.").waitFor();

    if (storageFactor) await limitStorage(page, storageFactor);
    await upload('1.0.2');
    const percentages = await loadingPercentages(page);
    await updateNow.click();
    await expect.poll(() => versionOf(page).catch(() => '')).toBe('1.0.2');
    if (serviceWorkers === 'allow' && storageFactor !== 0.5) expect(percentages.length).toBeGreaterThan(2);
    await page.getByRole('tab', {name: 'Home'}).waitFor();
    expect(await page.getByText('Update required').count()).toBe(0);
    practice.world.release = null;
  },
);

test('without a service worker, “Update now” doesn’t reload the app once the member has gone to another tab', async () => {
  const page = await newPhoneWith('1.0.1', 'block');
  practice.world.release = requiredRelease;
  await signIn(page);
  const updateNow = page.getByRole('button', {name: 'Update now'});
  await updateNow.waitFor();
  await upload('1.0.2');
  const requested = new Promise<Route>(resolve => void page.route('/', resolve, {times: 1}));
  await updateNow.click();
  await page.getByRole('tab', {name: 'Profile'}).click();
  const answered = page.waitForResponse('/');
  await (await requested).continue();
  await (await answered).finished();
  await page.getByRole('tab', {name: 'Home'}).click();
  // The button is enabled again, and the app hasn't reloaded.
  await expect.poll(() => updateNow.isEnabled()).toBe(true);
  expect(await versionOf(page)).toBe('1.0.1');
  practice.world.release = null;
});
