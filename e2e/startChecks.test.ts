import {mkdir, mkdtemp, rm, writeFile} from 'node:fs/promises';
import {tmpdir} from 'node:os';
import {join} from 'node:path';
import {chromium} from 'playwright';
import {expect, test} from 'vitest';
import {testBrowser} from '../browser.mjs';
import {appAddress, newPhone, openApp, signIn} from './phone';

test('the app can’t be used inside another website, even if the host’s header against that is missing', async () => {
  const phone = await newPhone({serviceWorkers: 'block'});
  const page = await phone.newPage();
  const app = await appAddress();
  await page.route('https://elsewhere.example/', route =>
    route.fulfill({
      contentType: 'text/html',
      body: `<iframe src="${app}" width="360" height="700"></iframe>`,
    }),
  );
  const {headers} = await phone.request.get(app).then(answer => ({headers: answer.headers()}));
  expect(headers['content-security-policy']).toBe("frame-ancestors 'self'");
  await page.route(app, async route => {
    const answer = await route.fetch();
    const {'content-security-policy': _, ...others} = answer.headers();
    await route.fulfill({response: answer, headers: others});
  });
  await page.goto('https://elsewhere.example/');
  const frame = page.frameLocator('iframe');
  await frame.getByText('Open Quillmere by itself').waitFor();
  expect(await frame.getByRole('textbox').count()).toBe(0);
});

test('another website that has opened the app can’t replace it with another page', async () => {
  const phone = await newPhone();
  const elsewhere = await phone.newPage();
  const opened = phone.waitForEvent('page');
  await elsewhere.evaluate(address => void window.open(address), await appAddress());
  const app = await opened;
  await app.getByLabel('Phone number').waitFor();
  expect(await app.evaluate(() => window.opener)).toBeNull();
});

test('a member whose browser blocks storage for websites reads what to allow', async () => {
  const profile = await mkdtemp(join(tmpdir(), 'quillmere-'));
  await mkdir(join(profile, 'Default'));
  const blocked = {profile: {default_content_setting_values: {cookies: 2}}};
  await writeFile(join(profile, 'Default', 'Preferences'), JSON.stringify(blocked));
  const phone = await chromium.launchPersistentContext(profile, {executablePath: testBrowser()});
  try {
    const page = await phone.newPage();
    await page.goto(await appAddress());
    await page.getByText('Quillmere can’t keep anything here').waitFor();
    await page.getByRole('button', {name: 'Try again'}).waitFor();
  } finally {
    await phone.close();
    await rm(profile, {recursive: true, force: true});
  }
});

test('a browser that is too old says in both languages that it needs an update', async () => {
  const phone = await newPhone();
  await phone.addInitScript('delete window.CompressionStream');
  const page = await openApp(phone);
  await page.getByRole('heading', {name: 'Your browser needs an update'}).waitFor();
  await page.getByRole('heading', {name: 'Kivinjari chako kinahitaji sasisho'}).waitFor();
  // Give the app time to start, which it mustn't do.
  await page.waitForLoadState('networkidle');
  expect(await page.getByRole('textbox').count()).toBe(0);
});

test('pages can still be opened after an iPhone has ended Safari’s network process, which breaks all message channels', async () => {
  const phone = await newPhone({userAgent: 'AppleWebKit Safari'});
  await phone.addInitScript(() => {
    const ports: MessagePort[] = [];
    window.MessageChannel = class extends MessageChannel {
      constructor() {
        super();
        ports.push(this.port1, this.port2);
      }
    };
    window.addEventListener('breakChannels', () => {
      for (const port of ports) port.close();
    });
  });
  const page = await openApp(phone);
  await signIn(page);
  await page.evaluate(() => window.dispatchEvent(new Event('breakChannels')));
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByText('Your receipts').waitFor();
});
