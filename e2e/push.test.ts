import {fileURLToPath} from 'node:url';
import type {BrowserContext, Page} from 'playwright';
import {build, type PreviewServer, preview} from 'vite';
import {afterAll, beforeAll, expect, test, vi} from 'vitest';
import {sampleConversationId} from '../server/messaging/sampleChat';
import {newPhone, openApp} from './phone';

let server: PreviewServer;
beforeAll(async () => {
  vi.stubEnv('NODE_ENV', 'production');
  const client = {apiKey: 'key', projectId: 'practice', appId: '1:1:web:1', messagingSenderId: '1'};
  vi.stubEnv('VITE_PUSH_SERVICE', JSON.stringify(client));
  const outDir = fileURLToPath(new URL('../node_modules/.cache/push', import.meta.url));
  const options = {logLevel: 'warn', build: {outDir, emptyOutDir: true}} as const;
  await build(options);
  server = await preview({...options, preview: {port: 0, strictPort: false}});
});
afterAll(() => server?.close());

/** Answers in place of the push service, which tests can't reach, and fakes the browser's subscription. */
async function mockPushService(phone: BrowserContext) {
  await phone.route(
    address => address.hostname !== 'localhost',
    route =>
      route.fulfill({
        headers: {'Access-Control-Allow-Origin': '*', 'Access-Control-Allow-Headers': '*'},
        json: {
          fid: 'c'.repeat(22),
          refreshToken: 'fresh',
          authToken: {token: 'a.b.c', expiresIn: '604800s'},
          token: 'phone-of-amina',
        },
      }),
  );
  await phone.addInitScript(() => {
    const subscription = {endpoint: 'https://push.example/1', getKey: () => new Uint8Array(8).buffer};
    PushManager.prototype.subscribe = async () => subscription as unknown as PushSubscription;
  });
}

const messageTitled = (title: string) =>
  JSON.stringify({
    fcmMessageId: title,
    notification: {title},
    data: {screen: 'chat', conversationId: sampleConversationId.group},
  });

/** Returns a function that delivers a push message to the app's service worker. */
async function startPush(page: Page) {
  const devTools = await page.context().newCDPSession(page);
  const registered = new Promise<string>(resolve => {
    devTools.on('ServiceWorker.workerRegistrationUpdated', ({registrations}) => {
      if (registrations[0]) resolve(registrations[0].registrationId);
    });
  });
  await devTools.send('ServiceWorker.enable');
  const registrationId = await registered;
  const {origin} = new URL(server.resolvedUrls!.local[0]!);
  return (data: string) => devTools.send('ServiceWorker.deliverPushMessage', {origin, registrationId, data});
}

test('push messages show once while the app is closed, a tap opens the app, and none show after a sign-out', async () => {
  const phone = await newPhone({baseURL: server.resolvedUrls!.local[0]!, permissions: ['notifications']});
  await mockPushService(phone);
  const page = await openApp(phone);
  await page.getByLabel('Phone number').fill('0700 000 001');
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByRole('button', {name: '2', exact: true}).waitFor();
  await page.keyboard.type('2638');
  const tokenSent = page.waitForRequest(request => request.postData()?.includes('phone-of-amina') ?? false);
  await page.keyboard.press('Enter');
  await tokenSent;

  // An empty page keeps the test connected to the service worker while the app is closed.
  const deliver = await startPush(await phone.newPage());
  const [worker] = phone.serviceWorkers();
  const shown = () =>
    worker!.evaluate(async () => {
      const {registration} = self as unknown as {registration: ServiceWorkerRegistration};
      return (await registration.getNotifications()).map(({title}) => title);
    });
  // This window only says that the app is open in another one. A tap on a notification must open the other.
  const otherWindow = await openApp(phone);
  await otherWindow.getByText('Quillmere is already open').waitFor();
  await worker!.evaluate(
    data => {
      const notification = {data, close: () => {}};
      self.dispatchEvent(Object.assign(new Event('notificationclick'), {notification, waitUntil: () => {}}));
    },
    JSON.parse(messageTitled('For the window that works')),
  );
  await page.getByRole('heading', {name: 'Kangemi volunteers'}).waitFor();
  await page.close();
  // Wait until the page has closed. Before that, it would get the messages, and nobody would see them.
  const workerAndPages = () =>
    worker!.evaluate(async () => {
      const {registration, clients} = self as unknown as {
        registration: ServiceWorkerRegistration;
        clients: {matchAll: (wanted: object) => Promise<unknown[]>};
      };
      const pages = await clients.matchAll({type: 'window', includeUncontrolled: true});
      return {worker: registration.active?.state, pages: pages.length};
    });
  await expect.poll(workerAndPages).toEqual({worker: 'activated', pages: 1});
  // Count notifications here: asking the browser for them while one is about to show would drop that one.
  await worker!.evaluate(() => {
    const scope = self as unknown as {registration: ServiceWorkerRegistration; shownCount: number};
    const {registration} = scope;
    const show = registration.showNotification.bind(registration);
    scope.shownCount = 0;
    registration.showNotification = async (...message) => {
      await show(...message);
      scope.shownCount += 1;
    };
  });
  await deliver(messageTitled('Vote now'));
  await deliver(messageTitled('Vote now'));
  await deliver(messageTitled('Results'));
  await expect
    .poll(() => worker!.evaluate(() => (self as unknown as {shownCount: number}).shownCount))
    .toBe(2);
  expect(await shown()).toEqual(['Vote now', 'Results']);

  // Browsers open a window only after a real tap on a notification. So the test opens the app itself.
  const opens = await worker!.evaluate(async () => {
    const {registration, clients} = self as unknown as {
      registration: ServiceWorkerRegistration;
      clients: {openWindow: (address: string) => void};
    };
    const opened = new Promise<string>(resolve => {
      clients.openWindow = resolve;
    });
    const tap = Object.assign(new Event('notificationclick'), {
      notification: (await registration.getNotifications())[0],
      waitUntil: () => {},
    });
    self.dispatchEvent(tap);
    return opened;
  });
  expect(opens).toBe('/');
  await otherWindow.close();
  const again = await openApp(phone);
  await again.getByRole('heading', {name: 'Kangemi volunteers'}).waitFor();
  await again.getByRole('button', {name: 'Back'}).click();
  await again.getByRole('tab', {name: 'Profile'}).click();
  // A tap on the next notification, from the same conversation.
  await worker!.evaluate(async () => {
    const {registration} = self as unknown as {registration: ServiceWorkerRegistration};
    const [notification] = await registration.getNotifications();
    self.dispatchEvent(Object.assign(new Event('notificationclick'), {notification, waitUntil: () => {}}));
  });
  await again.getByRole('heading', {name: 'Kangemi volunteers'}).waitFor();
  await again.getByRole('button', {name: 'Back'}).click();
  await again.getByRole('tab', {name: 'Profile'}).click();

  // While the app is in front, only iPhones show a notification.
  await deliver(messageTitled('Seen'));
  await again.getByText('New message').waitFor();
  const asIPhone = {value: 'AppleWebKit/605.1.15 Mobile Safari/604.1', configurable: true};
  await worker!.evaluate(name => Object.defineProperty(navigator, 'userAgent', name) && null, asIPhone);
  await deliver(messageTitled('In front'));
  await expect
    .poll(() => worker!.evaluate(() => (self as unknown as {shownCount: number}).shownCount))
    .toBe(3);
  await worker!.evaluate(() => Reflect.deleteProperty(navigator, 'userAgent'));

  await phone.setOffline(true);
  await again.getByRole('button', {name: 'Sign out', exact: true}).click();
  await again.getByRole('alertdialog').getByRole('button', {name: 'Sign out'}).click();
  await again.getByLabel('Phone number').waitFor();
  await expect.poll(shown).toEqual([]);
  await again.close();
  await deliver(messageTitled('For Amina only'));
  await deliver(messageTitled('For Amina only, too'));
  // Messages are handled in turn. Once the second is noted, the first can't show a notification any more.
  const seen = () =>
    worker!.evaluate(async () => {
      const note = await (await caches.open('quillmere-push')).match('/push/seen');
      return (await note!.json()).length;
    });
  await expect.poll(seen).toBe(5);
  expect(await shown()).toEqual([]);
});
