import {expect, test} from 'vitest';
import {faultsOn} from './faultsOn';
import {newPhone, openApp} from './phone';

test('screen readers and weak eyes find no fault from sign-in to an open message, all by keyboard', async () => {
  const page = await openApp(await newPhone({reducedMotion: 'reduce'}));
  await page.getByRole('button', {name: 'Continue'}).waitFor();
  expect(await faultsOn(page)).toEqual([]);

  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  await page.getByLabel('Phone number').focus();
  await page.keyboard.type('0700000001');
  await press('Enter');
  await page.getByRole('heading', {name: 'Enter your PIN'}).waitFor();
  expect(await faultsOn(page)).toEqual([]);
  await page.keyboard.type('2638');
  await press('Enter');
  // The question about notifications.
  await page.getByRole('alertdialog').waitFor();
  expect(await faultsOn(page)).toEqual([]);
  await press('Escape');

  for (const tab of ['Home', 'Elections', 'Identity', 'Profile']) {
    await page.getByRole('tab', {name: tab}).focus();
    await press('Enter');
    await expect.poll(() => page.getByRole('tab', {name: tab}).getAttribute('aria-selected')).toBe('true');
    // The tab's page comes a moment later.
    await page.getByRole('heading', {level: 1}).first().waitFor();
    expect(await faultsOn(page)).toEqual([]);
  }

  // A row is one text, not its parts and no picture.
  expect(await page.getByRole('main').ariaSnapshot()).toMatch(
    /text: "Organisation: Mbuyu Alliance Membership no/,
  );
  await page.getByRole('button', {name: 'Sign out', exact: true}).focus();
  await press('Enter');
  await page.getByRole('alertdialog').waitFor();
  expect(await faultsOn(page)).toEqual([]);
  await press('Escape');
  await page.getByRole('alertdialog').waitFor({state: 'detached'});
});

test('in colours of the member’s own she sees how much of her PIN she has typed', async () => {
  const page = await openApp(await newPhone({reducedMotion: 'reduce', forcedColors: 'active'}));
  await page.getByLabel('Phone number').fill('0700 000 001');
  await page.getByRole('button', {name: 'Continue'}).click();
  const dots = page.getByRole('img', {name: /^PIN, /});
  await dots.waitFor();
  const seenAfter = async (digit: string, count: number) => {
    await page.keyboard.type(digit);
    await page.getByRole('img', {name: `PIN, ${count} of 6`}).waitFor();
    return dots.screenshot();
  };
  const one = await seenAfter('2', 1);
  expect(one.equals(await seenAfter('6', 2))).toBe(false);
});
