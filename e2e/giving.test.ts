import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {newPhone, openApp, signIn} from './phone';

test('after a lost response and a reload, M-Pesa asks only once for the PIN of a gift from another number', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  const practice = await phone.newPage();
  await practice.goto('/practice');
  await page.bringToFront();
  const press = (name: string | RegExp) => page.getByRole('button', {name}).last().click();
  const number = page.getByLabel('M-Pesa number', {exact: true});

  await signIn(page);
  await press('Give to the party');
  await page.getByRole('radio', {name: '500 shillings'}).click();
  await page.getByRole('link', {name: 'Change the M-Pesa number'}).click();
  await number.fill('0712 345 678');
  await page.getByText('No gifts yet this year').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  const form = {kind: 'lost', path: '/api/fundraising/me/give', times: 1};
  await phone.request.post('/practice/do/trouble', {form});
  await press(/^Pay 500 shillings/);
  await page
    .getByText(/took too long to answer/)
    .last()
    .waitFor();

  await page.reload();
  await press('Give to the party');
  await expect.poll(() => number.inputValue()).toBe('0712 345 678');
  await press(/^Pay 500 shillings/);
  await page.getByRole('heading', {name: 'Check your phone'}).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const prompts = practice.getByRole('listitem').filter({hasText: 'Prompt on'});
  await prompts.filter({hasText: '254712345678'}).waitFor();
  expect(await prompts.count()).toBe(1);
  await practice.getByRole('button', {name: 'Enter the PIN'}).click();
  await page.getByRole('heading', {name: 'Thank you, Amina'}).waitFor();
  await page.getByRole('button', {name: 'See your receipt'}).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
});
