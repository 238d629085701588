import type {Page} from 'playwright';
import {expect, test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';

async function signOut(page: Page) {
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByRole('button', {name: 'Sign out', exact: true}).click();
  await page.getByRole('alertdialog').getByRole('button', {name: 'Sign out'}).click();
}

test('a member signs in, finds the four tabs, is still signed in after a reload, and signs out', async () => {
  const page = await openApp(await newPhone());
  await signIn(page);
  for (const tab of ['Elections', 'Identity', 'Profile']) {
    await page.getByRole('tab', {name: tab}).click();
    await page.getByRole('tab', {name: tab, selected: true}).waitFor();
  }
  expect(new URL(page.url()).pathname).toBe('/');
  await page.reload();
  await page.getByRole('tab', {name: 'Home'}).waitFor();
  await signOut(page);
  await page.getByLabel('Phone number').waitFor();
  expect(await page.getByLabel('Phone number').inputValue()).toBe('');
});

test('once visited, the app starts without a connection and keeps the member signed in', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page);
  await page.evaluate(() => navigator.serviceWorker.ready);
  await phone.setOffline(true);
  await page.reload();
  await page.getByRole('tab', {name: 'Home'}).waitFor();
});

test('a part of the app that failed to load on a broken connection is loaded at the next try', async () => {
  const phone = await newPhone({serviceWorkers: 'block'});
  await phone.route('**/assets/AgentSection-*.js', route => route.abort(), {times: 1});
  const page = await openApp(phone);
  await signIn(page);
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByRole('button', {name: /^Agent mode/}).waitFor();
});

test('on a new phone with a weak connection, nothing is loaded in front of the response to the sign-in', async () => {
  const phone = await newPhone({serviceWorkers: 'block'});
  await phone.addInitScript("Object.defineProperty(NetworkInformation.prototype, 'downlink', {value: 0.05})");
  const requests: string[] = [];
  phone.on('request', request => requests.push(new URL(request.url()).pathname));
  await signIn(await openApp(phone));
  const firstPage = await (await phone.request.get('/')).text();
  const inAdvance = requests
    .slice(0, requests.indexOf('/api/auth/login-pin'))
    .filter(path => path.startsWith('/assets/') && !firstPage.includes(`="${path}"`));
  expect(inAdvance).toEqual([]);
});

test('the app in a second window asks before it takes over, and the first window then stops', async () => {
  const phone = await newPhone();
  const first = await openApp(phone);
  await signIn(first);
  const second = await openApp(phone);
  await second.getByText('Quillmere is already open').waitFor();
  await second.getByRole('button', {name: 'Use it here'}).click();
  await second.getByRole('tab', {name: 'Home'}).waitFor();
  await first.getByText('Quillmere is already open').waitFor();
});

test('going back moves through the app, and leaves it only at the second try', async () => {
  const page = await openApp(await newPhone());
  await signIn(page);
  await page.getByRole('tab', {name: 'Elections'}).click();
  await page.goBack();
  await expect.poll(() => page.getByRole('tab', {name: 'Home'}).getAttribute('aria-selected')).toBe('true');
  await page.goBack();
  await page.getByText('Go back once more to leave Quillmere').waitFor();
});
