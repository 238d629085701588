import {cleanup, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../server/testing';
import {openScreen, press, pressUntil, says} from '../app/testing';
import {AA_SMALL_TEXT, cardPaletteOf, contrastRatio} from '../core/shell/orgColours';
import {forgetAllAnswers} from '../core/storage/keptAnswers';
import {coloursOn} from './form/AppealCard';
import {titleInSentence} from './pages/DonePage';

afterEach(async () => {
  vi.restoreAllMocks();
  await forgetAllAnswers();
});

const PAY = /^Pay 200 shillings/;

/** The form itself says so; what screen readers were told a moment ago stands elsewhere on the page. */
const warns = () =>
  expect.poll(() => screen.queryByRole('alert')?.textContent).toMatch(/took too long to answer/);

async function openGive() {
  const server = practice();
  await server.signInAs('amina');
  openScreen('Give');
  const {contributions} = server.world.giving;
  const enterPin = () => Object.assign(contributions.at(-1)!, {status: 'CONFIRMED', receiptNumber: 'MBU-1'});
  return {...server, contributions, enterPin};
}

test('after a lost answer the same press is the same gift, which also outlives the app', async () => {
  const {trouble, contributions, enterPin} = await openGive();
  trouble('lost', {path: '/api/fundraising/me/give'});
  await press('button', PAY);
  await warns();
  await pressUntil('button', PAY, () => expect(screen.queryByText('Check your phone')).not.toBeNull());
  expect(contributions).toHaveLength(1);

  cleanup();
  openScreen('Give');
  await says('Check your phone');
  enterPin();
  await says('Thank you, Amina');
  await says('MBU-1');
});

test('the app ended before any answer came: the same gift stands in the form again', async () => {
  const {trouble, contributions} = await openGive();
  trouble('lost', {path: '/api/fundraising/me/give'});
  await press('radio', '1,000 shillings');
  await press('button', /^Pay 1,000 shillings/);
  await warns();
  cleanup();
  openScreen('Give');
  await warns();
  await press('button', /^Pay 1,000 shillings/);
  await says('Check your phone');
  expect(contributions).toHaveLength(1);
});

test('whoever presses pay below a field that is wrong is led back to it', async () => {
  await page.viewport(360, 560);
  await openGive();
  await press('radio', 'Other amount');
  (await says('Kenyan citizens only.')).scrollIntoView();
  const field = screen.getByLabelText('Other amount, in KES');
  expect(field.getBoundingClientRect().bottom).toBeLessThan(0);
  await press('button', 'Pay with M-Pesa');
  await says('Enter an amount in whole shillings.');
  await expect.poll(() => field.getBoundingClientRect().top).toBeGreaterThan(0);
});

test.each([
  ['KES 12,500', 'Pay 12,500 shillings with M-Pesa'],
  ['Ksh. 250 000/=', 'Pay 250,000 shillings with M-Pesa'],
  ['12,50', 'Pay with M-Pesa'],
  ['KES 12,500.00', 'Pay with M-Pesa'],
])('"%s" pasted as the amount leads to "%s"', async (pasted, button) => {
  await openGive();
  await press('radio', 'Other amount');
  await page.getByLabelText('Other amount, in KES').fill(pasted);
  await screen.findByRole('button', {name: button});
});

test('what was paid after the time-out is found, and no second prompt comes before that', async () => {
  const {contributions, enterPin} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  await says('0:01');
  const {now} = performance;
  const later = vi.spyOn(performance, 'now').mockImplementation(() => now.call(performance) + 91_000);
  await says('M-Pesa has not answered yet');
  later.mockRestore();
  await press('button', 'Start a new gift');
  enterPin();
  await pressUntil('button', PAY, () => expect(screen.queryByText('Thank you, Amina')).not.toBeNull());
  expect(contributions).toHaveLength(1);
});

test('a refused look at a gift doesn’t end the wait for it', async () => {
  const {trouble, world, enterPin} = await openGive();
  trouble('403', {path: '/api/fundraising/me/contributions'});
  await press('button', PAY);
  await expect.poll(() => world.troubles).toEqual([]);
  enterPin();
  await says('Thank you, Amina');
});

test('a monthly gift whose stop got no answer is stopped, or says that it still runs', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const gift = {memberId: profile.id, appealId: 'appeal-roof', phone: '254700000001', dayOfMonth: 5};
  server.world.giving.monthly.push({...gift, id: 'm', amountKes: 300, status: 'ACTIVE'});
  openScreen('Give');
  const stop = async () => {
    await press('button', /^Stop the monthly gift of 300 shillings/);
    await press('button', 'Stop monthly gift');
  };
  server.trouble('cut', {path: '/api/fundraising/me/recurring'});
  await stop();
  await says("Couldn't stop the monthly gift");
  await press('button', 'OK');
  server.trouble('lost', {path: '/api/fundraising/me/recurring'});
  await stop();
  await vi.waitUntil(() => !screen.queryByText('KES 300 every month'));
  expect(screen.queryByText("Couldn't stop the monthly gift")).toBeNull();
});

test.each([
  ['none', undefined],
  ['one that is light', {primary: '#FFFF00'}],
  ['one between light and dark', {primary: '#7B7B7B'}],
  ['a dark one beside one between', {primary: '#7B7B7B', secondary: '#101820'}],
  ['two alike', {primary: '#1F6F54', secondary: '#1F6F60'}],
  ['a light one beside a dark one', {primary: '#F4B400', secondary: '#1F6F54'}],
])('the appeal can be read on the organisation’s colours: %s', (_, brand) => {
  const palette = cardPaletteOf(brand);
  const {chip, onChip, second} = coloursOn(palette);
  for (const [text, ground] of [
    [palette.onBand, palette.band],
    [second, palette.band],
    [onChip, chip],
  ] as const) {
    expect(contrastRatio(text, ground)).toBeGreaterThanOrEqual(AA_SMALL_TEXT);
  }
});

test.each([
  ['Roof Fund', 'en', 'the Roof Fund'],
  ['The Roof Fund', 'en', 'The Roof Fund'],
  ['Refunds', 'en', 'Refunds'],
  ['Roof Fund', 'sw', 'Roof Fund'],
])('%s in %s reads "to %s"', (title, lang, inSentence) =>
  expect(titleInSentence(title, lang)).toBe(inSentence),
);
