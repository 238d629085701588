import type {Page} from 'playwright';
import {expect, test} from 'vitest';
import {sampleId} from '../server/sample/people';
import {accessibilityFaults} from './accessibilityFaults';
import {CAMERA_FLAGS, lookIntoCamera, showCardToCamera} from './camera';
import {appAddress, goBack, newPhone, openApp, signIn} from './phone';

const MB = 1_000_000;

/** Opens a phone with little storage left. `fillUp` uses up the rest. */
async function newAlmostFullPhone(options: Parameters<typeof newPhone>[0] = {}, args: string[] = []) {
  const phone = await newPhone(options, args);
  const page = await phone.newPage();
  const devTools = await phone.newCDPSession(page);
  const setQuota = async (bytes: number) =>
    devTools.send('Storage.overrideQuotaForOrigin', {origin: await appAddress(), quotaSize: bytes});
  await setQuota(30 * MB);
  await page.goto('/');
  const fillUp = async () => {
    await setQuota(1);
    // The browser goes on using the old quota for some seconds, unless a write exceeds it. Make such a write.
    const refusal = await page.evaluate(size => {
      const content = new Uint8Array(size);
      for (let at = 0; at < size; at += 50_000) crypto.getRandomValues(content.subarray(at, at + 50_000));
      return new Promise(resolve => {
        const opening = indexedDB.open('large');
        opening.onupgradeneeded = () => opening.result.createObjectStore('large');
        opening.onsuccess = () => {
          const writing = opening.result.transaction('large', 'readwrite');
          writing.onabort = () => resolve(writing.error?.name);
          writing.oncomplete = () => resolve('written');
          writing.objectStore('large').put(content, 'large');
        };
      });
    }, 31 * MB);
    expect(refusal).toBe('QuotaExceededError');
  };
  return {phone, page, fillUp};
}

const pressOn = (page: Page) => (name: string | RegExp) =>
  page.getByRole('button', {name, exact: true}).last().click();

test('a member whose phone is full votes and stays signed in', async () => {
  const {phone, page, fillUp} = await newAlmostFullPhone({}, CAMERA_FLAGS);
  const press = pressOn(page);
  await signIn(page, '0700 000 005');
  await page.getByRole('tab').first().waitFor();
  await lookIntoCamera(page, {withCard: false});
  await showCardToCamera(page, 'front-easy-004');
  await fillUp();
  await press('Piga kura sasa');
  await press('Anza ukaguzi upya wa uso');
  await press('Kagua kitambulisho na ufungue kura');
  for (const next of ['Endelea: Deputy leader', 'Endelea: Secretary-General', 'Kagua na upige kura']) {
    await page.getByRole('radio').first().click();
    await press(next);
  }
  const receipt = page.getByRole('heading', {name: 'Kura yako imerekodiwa'});
  // Press until the receipt shows: the button ignores presses right after its page has opened.
  const cast = page.getByRole('button', {name: 'Piga kura', exact: true});
  await expect
    .poll(async () => (await cast.click({timeout: 500}).catch(() => {})) ?? receipt.isVisible())
    .toBe(true);

  for (let restarts = 0; restarts < 3; restarts++) {
    // Make each start renew the session.
    await phone.request.post('/practice/do/expire-token', {form: {id: sampleId('esther')}});
    await page.reload();
    await page.getByRole('tab').first().waitFor();
  }
});

test('a member can sign in on a phone that is too full to open its database', async () => {
  const phone = await newPhone();
  await phone.addInitScript(() => {
    IDBFactory.prototype.open = () => {
      const opening = {error: new DOMException('Full', 'QuotaExceededError')} as IDBOpenDBRequest;
      setTimeout(() => opening.onerror?.(new Event('error')));
      return opening;
    };
  });
  const page = await openApp(phone);
  await signIn(page);
  await page.getByRole('tab').first().waitFor();
});

test('on a full phone, an agent’s reports are sent at once; offline, she reads that she must keep the app open', async () => {
  const {phone, page, fillUp} = await newAlmostFullPhone();
  const press = pressOn(page);
  const pressTile = (name: RegExp) => page.getByRole('button', {name}).first().click();
  const fullWarning = page.getByText('This phone is full. Keep the app open until everything is sent.');
  await signIn(page);
  await fillUp();
  await pressTile(/^Agent mode/);
  await pressTile(/^Check in,/);
  await press('Continue');
  await press(/^Arrived/);
  await page.getByText('Received').first().waitFor();
  await expect.poll(() => fullWarning.count()).toBe(0);
  await goBack(page);

  await pressTile(/^Turnout,/);
  await page.getByRole('button', {name: '2', exact: true}).waitFor();
  await phone.setOffline(true);
  for (const digit of ['2', '1', '4']) await press(digit);
  await press('Send');
  await fullWarning.last().waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await phone.setOffline(false);
  await page.getByText('Received').first().waitFor();
  await expect.poll(() => fullWarning.count()).toBe(0);
});

test('a member can send reports and gifts although her browser’s storage no longer responds', async () => {
  const page = await openApp(await newPhone());
  const press = pressOn(page);
  await signIn(page);
  await page.getByRole('tab').first().waitFor();
  await page.evaluate(() => {
    const silent = () => ({});
    const store = {
      get: silent,
      put: silent,
      getKey: silent,
      getAllKeys: silent,
      delete: silent,
      transaction: {},
    };
    IDBDatabase.prototype.transaction = () => ({objectStore: () => store}) as never;
  });
  await page.getByRole('button', {name: /^Agent mode/}).click();
  await page.getByRole('button', {name: /^Check in,/}).click();
  await press('Continue');
  await press(/^Arrived/);
  await page.getByText('Received').first().waitFor();
  await goBack(page);
  await goBack(page);
  await press('Give to the party');
  await page.getByRole('radio', {name: '500 shillings'}).click();
  await press(/^Pay 500 shillings/);
  await page.getByRole('heading', {name: 'Check your phone'}).waitFor();
});
