import type {Page} from 'playwright';
import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {newPhone, openApp, signIn} from './phone';

/** Opens an officer's phone at the door check of the conference. */
async function openDoorCheck(phoneNumber: string) {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page, phoneNumber);
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByRole('button', {name: /^Accredit/}).click();
  await page.getByRole('button', {name: /^National delegates/}).click();
  await page.getByText('delegates in').waitFor();
  return {phone, page};
}

async function typeCode(page: Page, code: string) {
  await page.getByLabel('Door code').fill(code);
  await page.getByRole('button', {name: 'Check'}).click();
}

test('a pass opens offline and lets in one person; if two officers accept it while offline, the second to reconnect is warned', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page);
  const openPass = async () => {
    await page.getByRole('button', {name: /^Events/}).click();
    await page.getByRole('button', {name: /^Delegates, National/}).click();
    await page.getByRole('button', {name: 'My pass'}).click();
  };
  await openPass();
  await page.getByText('Show at the door').waitFor();
  await phone.route('**/api/**', route => route.abort());
  await page.reload();
  await openPass();
  await page.getByText('No signal: this is the pass kept on your phone.').waitFor();
  const code = (await page.locator('[data-spoken^="Door code"] + *').textContent())!;

  const one = await openDoorCheck('0700 000 014');
  const other = await openDoorCheck('0700 000 013');
  await typeCode(one.page, code.toLowerCase());
  await one.page.getByText('Let them in').waitFor();
  await typeCode(other.page, code);
  await other.page.getByText('Already in').waitFor();

  const practice = await (await one.phone.request.get('/practice')).text();
  const next = /Esther Moraa Nyaboke\s*<code>([^<]+)/.exec(practice)![1]!;
  for (const officer of [one, other]) {
    await officer.phone.setOffline(true);
    await typeCode(officer.page, next);
    await officer.page.getByText('1 saved on phone').waitFor();
  }
  await one.phone.setOffline(false);
  await one.page.getByText('2 / 5').waitFor();
  await other.phone.setOffline(false);
  await other.page.getByText('1 used twice').waitFor();
  await other.page.getByText('2 / 5').waitFor();
  await typeCode(one.page, '7K3M-9QTX');
  await one.page.getByText('Not a valid pass', {exact: true}).waitFor();
  for (const {page: shown} of [one, other]) expect(await accessibilityFaults(shown)).toEqual([]);
  expect(await accessibilityFaults(page)).toEqual([]);
});
