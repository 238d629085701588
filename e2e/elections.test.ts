import type {BrowserContext, Page} from 'playwright';
import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {newPhone, openApp, signIn} from './phone';

const onPracticePage = (phone: BrowserContext, action: string, form: Record<string, string | number>) =>
  phone.request.post(`/practice/do/${action}`, {form});

async function openElection(page: Page, title: string) {
  await page.getByRole('tab', {name: /^Elections/}).click();
  // Closed elections are rendered only near the screen.
  await page.getByRole('heading', {name: 'Closed'}).scrollIntoViewIfNeeded();
  await page.getByRole('button', {name: `Details of ${title}`}).click();
}

test('an officer tallies, releases and certifies results once each, despite a lost response, and a member sees them', async () => {
  const officersPhone = await newPhone();
  const officer = await openApp(officersPhone);
  await signIn(officer, '0700 000 012');
  const member = await openApp(await newPhone());
  await signIn(member);
  for (const page of [officer, member]) await openElection(page, 'Elders’ council');

  await member.getByRole('main').getByText('Voting has closed. The board is counting.').waitFor();
  expect(await member.getByRole('button', {name: 'Tally votes'}).count()).toBe(0);
  const path = '/api/elections/e1ec0000-0000-4000-8000-000000000011/tally';
  await onPracticePage(officersPhone, 'trouble', {kind: 'lost', path, times: 1, seconds: 1});
  await officer.getByRole('button', {name: 'Tally votes'}).click();
  await officer.getByRole('button', {name: 'Release provisional results'}).click();
  await officer.getByRole('button', {name: 'Certify official results'}).waitFor();
  expect(await officer.getByRole('alert').count()).toBe(0);

  const refresh = () => member.getByRole('button', {name: 'Refresh'}).last().press('Enter');
  await refresh();
  await member.getByRole('heading', {name: 'Provisional results'}).waitFor();
  await member.locator('[data-spoken$=" percent, elected"]').first().waitFor();
  await officer.getByRole('button', {name: 'Certify official results'}).click();
  await officer.getByRole('heading', {name: 'Official results'}).waitFor();
  await refresh();
  await member.getByRole('heading', {name: 'Official results'}).waitFor();

  for (const page of [officer, member]) {
    expect(await accessibilityFaults(page)).toEqual([]);
    await page.getByRole('button', {name: 'Back'}).click();
    await page.getByRole('heading', {name: 'Closed'}).waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
  }
});

test('the command centre gets a new token from the app when its own has expired', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page, '0700 000 012');
  await openElection(page, 'Party leaders 2026');
  await page.getByRole('button', {name: /^Command centre/}).click();
  const centre = page.frameLocator('iframe');
  await centre.getByText(/^Turnout \d+%$/).waitFor();

  const [id] = /5a3b1e00[\w-]*012/.exec(await (await phone.request.get('/practice')).text())!;
  await onPracticePage(phone, 'expire-token', {id});
  const renewed = page.waitForRequest(/auth\/refresh/);
  await page.getByRole('button', {name: 'Refresh', exact: true}).click();
  await renewed;
  await centre.getByText(/^Turnout \d+%$/).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await centre.getByRole('button', {name: 'Close'}).click();
  await page.getByRole('button', {name: /^Command centre/}).waitFor();
});
