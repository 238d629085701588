import {expect, test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';
import {unreadableWhenEnlarged} from './unreadable';

test('names, amounts and buttons can be read on pages enlarged to 200 %', async () => {
  const page = await openApp(await newPhone());
  await signIn(page);
  await page
    .getByRole('button', {name: /^Vote now/})
    .first()
    .waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('tab', {name: 'Elections'}).click();
  await page
    .getByRole('button', {name: /^Details/})
    .first()
    .click();
  await page.getByRole('button', {name: /^Re-check face/}).waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByRole('button', {name: /^My data/}).waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('radio', {name: 'Kiswahili'}).click();
  await page.getByRole('tab', {name: 'Chaguzi'}).click();
  await page.getByText('Kuhesabu na kuidhinisha').waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
});
