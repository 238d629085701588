import {cleanup, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {practice} from '../../server/testing';
import type {World} from '../../server/world';
import {field, openScreen, press, pressUntil, says} from '../app/testing';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {AA_SMALL_TEXT, cardPaletteOf, contrastRatio} from '../core/organisation/colours';
import {useAuthStore} from '../core/session/session';
import {AsyncStorage} from '../platform/AsyncStorage';
import {coloursOn} from './form/AppealCard';
import {syncStoredGift, useGift} from './giftUnderWay';
import {titleInSentence} from './pages/DonePage';
import {startNewGift} from './paying';

afterEach(async () => {
  useAuthStore.getState().logout();
  await syncStoredGift();
});

const PAY = /^Pay 200 shillings/;
const GIVE = '/api/fundraising/me/give';

/** Waits for the warning in the form, not for the hidden text that is announced to screen readers. */
const saysTimeout = () =>
  expect.poll(() => screen.queryByRole('alert')?.textContent).toMatch(/took too long to answer/);

async function openGive() {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const {navigation} = openScreen('Give');
  const {contributions} = server.world.giving;
  const enterPin = () => Object.assign(contributions.at(-1)!, {status: 'CONFIRMED', receiptNumber: 'MBU-1'});
  return {...server, navigation, profile, contributions, enterPin};
}

/** Restarts the app, as the phone may do: what was only in memory is gone. */
function restart() {
  cleanup();
  useGift.setState({gift: null});
  openScreen('Give');
}

/** Acts as a return to the app from another one. */
const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));

const pressUntilSays = (button: string | RegExp, text: string) =>
  pressUntil('button', button, () => expect(screen.queryByText(text)).not.toBeNull());

/** Waits until the page gives up waiting for M-Pesa. */
async function waitForTimeout() {
  await says('0:01');
  const {now} = performance;
  const later = vi.spyOn(performance, 'now').mockImplementation(() => now.call(performance) + 91_000);
  await says('M-Pesa has not answered yet');
  later.mockRestore();
}

test('pressing pay again after a lost response repeats the same gift, also after a restart', async () => {
  const {trouble, contributions, enterPin} = await openGive();
  trouble('lost', {path: GIVE});
  await press('button', PAY);
  await saysTimeout();
  await pressUntilSays(PAY, 'Check your phone');
  expect(contributions).toHaveLength(1);

  restart();
  await says('Check your phone');
  enterPin();
  await says('Thank you, Amina');
  await says('MBU-1');
});

test('a member who leaves the page finds her gift again; after "Start again", pay asks first only if the gift is unchanged', async () => {
  const {trouble, contributions, enterPin, requestsTo} = await openGive();
  trouble('slow', {path: GIVE, seconds: 1});
  await press('button', PAY);
  await expect.poll(() => requestsTo(GIVE)).toHaveLength(1);
  cleanup();
  openScreen('Give');
  await says('Check your phone');

  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await pressUntilSays(PAY, 'Send a new payment prompt?');
  await press('button', 'Cancel');
  await press('radio', '500 shillings');
  await pressUntilSays(/^Pay 500 shillings/, 'Check your phone');
  expect(contributions.map(({amountKes}) => amountKes)).toEqual([200, 500]);

  await pressUntilSays('Wrong number? Start again', 'Your gift');
  enterPin();
  await pressUntilSays(/^Pay 500 shillings/, 'Thank you, Amina');
  expect(contributions).toHaveLength(2);
});

test('a member who left an open prompt is asked before another one, even if the server lists only paid gifts', async () => {
  const {contributions} = await openGive();
  vi.spyOn(apiClient, 'fundraisingGifts').mockResolvedValue({items: []});
  await press('button', PAY);
  await says('Check your phone');
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await pressUntilSays(PAY, 'Send a new payment prompt?');
  expect(contributions).toHaveLength(1);
});

test('if the app ends before any response, the form opens with the same gift and phone number again, and keeps later changes', async () => {
  const {trouble, contributions, requestsTo} = await openGive();
  trouble('lost', {path: GIVE});
  await press('radio', '1,000 shillings');
  await press('link', 'Change the M-Pesa number');
  await page.getByLabelText('M-Pesa number', {exact: true}).fill('0712 345 678');
  await press('button', /^Pay 1,000 shillings/);
  await saysTimeout();
  for (const key of await AsyncStorage.getAllKeys()) {
    expect(await AsyncStorage.getItem(key)).not.toContain('712345678');
  }

  restart();
  await saysTimeout();
  expect(await field('M-Pesa number')).toHaveProperty('value', '0712 345 678');
  await press('radio', '500 shillings');
  const requestsBefore = requestsTo('/api/fundraising/me/appeals').length;
  returnToApp();
  await expect.poll(() => requestsTo('/api/fundraising/me/appeals').length).toBeGreaterThan(requestsBefore);
  await says('Waiting');
  await press('button', /^Pay 500 shillings/);
  await press('button', 'Send prompt');
  await says('Check your phone');
  expect(contributions.map(({amountKes, phone}) => [amountKes, phone])).toEqual([
    [1000, '254712345678'],
    [500, '254712345678'],
  ]);
});

test('pressing pay repeats an unanswered gift that an older version of the app has stored', async () => {
  const {trouble, contributions} = await openGive();
  trouble('lost', {path: GIVE});
  await press('button', PAY);
  await saysTimeout();
  useGift.setState(({gift}) => ({gift: {...gift!, at: undefined as never}}));
  await syncStoredGift();
  restart();
  await saysTimeout();
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions).toHaveLength(1);
});

test.each([
  ['got no answer', 'lost'],
  ['was left with "Start again"', 'left'],
  ['was paid after the phone had ended the app', 'waiting'],
])('last month’s gift, which %s, doesn’t prevent a new one', async (_, kind) => {
  const {trouble, contributions, enterPin} = await openGive();
  if (kind === 'lost') trouble('lost', {path: GIVE});
  await press('button', PAY);
  if (kind === 'lost') await saysTimeout();
  else {
    await says('Check your phone');
    if (kind === 'left') await pressUntilSays('Wrong number? Start again', 'Your gift');
  }
  enterPin();
  const {now} = Date;
  vi.spyOn(Date, 'now').mockImplementation(() => now() + 30 * 86_400_000);
  restart();
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions).toHaveLength(2);
});

/** Restarts the app on a phone whose clock is this many hours ahead of the server's. */
function restartWithClock({sessions}: World, aheadHours: number) {
  // The practice server uses this clock too, and would end the session.
  for (const session of sessions) session.accessEndsAt = Infinity;
  const {now} = Date;
  const {fetch} = globalThis;
  const clock = {aheadHours, minutesLater: 0};
  const serverTime = () => now() + clock.minutesLater * 60_000;
  vi.spyOn(Date, 'now').mockImplementation(() => serverTime() + clock.aheadHours * 3_600_000);
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (...request) => {
    const answer = await fetch(...request);
    const headers = {...Object.fromEntries(answer.headers), Date: new Date(serverTime()).toUTCString()};
    return new Response(answer.body, {status: answer.status, headers});
  });
  restart();
  return clock;
}

test('pressing pay within an hour of the last press repeats an unanswered gift, even if a slow clock is corrected meanwhile', async () => {
  const {world, trouble, contributions, requestsTo, allAnswered} = await openGive();
  const clock = restartWithClock(world, -3);
  trouble('lost', {path: GIVE, times: 2});
  await press('button', PAY);
  await says('Waiting');
  await saysTimeout();

  const appeals = '/api/fundraising/me/appeals';
  const requestsBefore = requestsTo(appeals).length;
  trouble('slow', {path: appeals});
  returnToApp();
  await expect.poll(() => requestsTo(appeals).length).toBeGreaterThan(requestsBefore);
  clock.aheadHours = 0;
  clock.minutesLater = 50;
  returnToApp();
  await expect.poll(() => requestsTo(appeals).length).toBeGreaterThan(requestsBefore + 1);
  await press('button', PAY);
  await expect.poll(() => requestsTo(GIVE)).toHaveLength(2);
  await expect.poll(() => useGift.getState().gift?.stage).toBe('unanswered');

  clock.minutesLater = 100;
  restart();
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions).toHaveLength(1);
  // The slow response would otherwise come during a later test, and set the app's clock wrong there.
  await allAnswered();
});

test('pressing pay repeats an unanswered gift even if a fast clock has just been corrected', async () => {
  const {world, trouble, contributions, requestsTo} = await openGive();
  const clock = restartWithClock(world, 3);
  trouble('lost', {path: GIVE, times: 2});
  await press('button', PAY);
  await says('Waiting');
  await saysTimeout();
  clock.aheadHours = 0;
  await press('button', PAY);
  await expect.poll(() => requestsTo(GIVE)).toHaveLength(2);
  await expect.poll(() => useGift.getState().gift?.stage).toBe('unanswered');
  restart();
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions).toHaveLength(1);
});

test('pressing pay repeats a gift even if the browser froze the page for over an hour while sending it', async () => {
  const {world} = await openGive();
  const clock = restartWithClock(world, 0);
  const give = vi.spyOn(apiClient, 'fundraisingGive').mockImplementationOnce(async () => {
    clock.minutesLater = 90;
    throw unreachableError();
  });
  await press('button', PAY);
  await saysTimeout();
  returnToApp();
  await pressUntilSays(PAY, 'Check your phone');
  const [first, second] = give.mock.calls.map(([, key]) => key);
  expect(second).toBe(first);
});

test('a member who has paid a prompt over an hour old and then starts again doesn’t pay twice', async () => {
  const {world, trouble, contributions, enterPin} = await openGive();
  const clock = restartWithClock(world, 0);
  await press('button', PAY);
  await says('Check your phone');
  trouble('cut', {path: '/api/fundraising/me/contributions', times: 99});
  clock.minutesLater = 70;
  enterPin();
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions).toHaveLength(1);
});

test('a gift that keeps being refused gets a new key an hour after its lost response', async () => {
  const {world} = await openGive();
  const clock = restartWithClock(world, 0);
  const give = vi
    .spyOn(apiClient, 'fundraisingGive')
    .mockRejectedValueOnce(unreachableError())
    .mockRejectedValueOnce(new ApiError('Not today.', 403));
  await press('button', PAY);
  await saysTimeout();
  clock.minutesLater = 50;
  await press('button', PAY);
  await expect.poll(() => give.mock.calls.length).toBe(2);
  clock.minutesLater = 70;
  await pressUntilSays(PAY, 'Check your phone');
  const [first, again, last] = give.mock.calls.map(([, key]) => key);
  expect(again).toBe(first);
  expect(last).not.toBe(first);
});

test.each(['got no answer', 'was left with "Start again"'])(
  'yesterday’s gift, which %s, is forgotten when the member returns to the open page, even if a request fails',
  async kind => {
    const {world, trouble, contributions, enterPin} = await openGive();
    const clock = restartWithClock(world, 0);
    if (kind === 'got no answer') trouble('lost', {path: GIVE});
    await press('button', PAY);
    if (kind === 'was left with "Start again"') {
      await says('Check your phone');
      await pressUntilSays('Wrong number? Start again', 'Your gift');
    }
    await says('Waiting');
    enterPin();
    clock.minutesLater = 24 * 60;
    trouble('cut', {path: '/api/fundraising/me/appeals'});
    returnToApp();
    await says('MBU-1');
    await press('button', PAY);
    await says('Check your phone');
    expect(contributions).toHaveLength(2);
  },
);

test('when the session ends with a gift under way, the sign-in page says that it may still be paid', async () => {
  const {trouble, world, navigation} = await openGive();
  const stop = useAuthStore.subscribe(({isAuthenticated}, before) => {
    if (before.isAuthenticated && !isAuthenticated) navigation.resetRoot({routes: [{name: 'Login'}]});
  });
  onTestFinished(stop);
  trouble('lost', {path: GIVE});
  await press('button', PAY);
  await saysTimeout();
  world.sessions = [];
  await useAuthStore.getState().refreshProfile();
  await says(/^Your session has ended. If a payment prompt comes/);
});

test('a gift isn’t sent if the member signs out before it is stored', async () => {
  const {signInAs, requestsTo} = practice();
  await signInAs('amina');
  const wish = {appealId: 'roof', appealTitle: 'A roof', amountKes: 200, phone: '+254700000001'};
  const giving = startNewGift({...wish, monthly: false, dayOfMonth: 1, demo: false});
  useAuthStore.getState().logout();
  await giving;
  expect(requestsTo(GIVE)).toEqual([]);
});

test('the list of gifts loads again after a lost response and when the member returns, and doesn’t say "No gifts yet" if it fails', async () => {
  const {trouble, enterPin} = await openGive();
  await says('No gifts yet this year');
  trouble('lost', {path: GIVE});
  trouble('cut', {path: '/api/fundraising/me/gifts', times: 3});
  await press('button', PAY);
  await press('button', 'Send prompt');
  await says("Couldn't load your gifts");
  expect(screen.queryByText('No gifts yet this year')).toBeNull();
  returnToApp();
  await says('Waiting');
  enterPin();
  returnToApp();
  await says('MBU-1');
});

test('the receipt button in the header leads to the list of gifts, however far down it is', async () => {
  await page.viewport(360, 560);
  const {contributions, profile} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  for (let more = 0; more < 8; more += 1) {
    contributions.push({...contributions[0]!, id: `gift-${more}`, memberId: profile.id});
  }
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await expect.poll(() => screen.queryAllByText('Waiting')).toHaveLength(9);
  await press('switch', /every month$/);
  await press('button', 'Your gifts and receipts');
  const heading = screen.getByRole('heading', {name: 'Your giving this year'});
  const bar = screen.getByRole('button', {name: 'Your gifts and receipts'});
  await expect
    .poll(() => heading.getBoundingClientRect().top - bar.getBoundingClientRect().bottom)
    .toBeLessThan(60);
  expect(heading.getBoundingClientRect().top).toBeGreaterThan(bar.getBoundingClientRect().bottom);
});

test('there is no receipt button if the server keeps no list of gifts', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('amina');
  trouble('403', {path: '/api/fundraising/me/gifts', times: Infinity});
  openScreen('Give');
  await says('Your gift');
  await expect.poll(() => screen.queryByRole('button', {name: 'Your gifts and receipts'})).toBeNull();
});

test('pressing pay while a field is wrong scrolls back to that field', async () => {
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

test('a gift paid while the browser was hidden shows its thanks even if the phone has ended the browser', async () => {
  const {enterPin} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  returnToApp();
  enterPin();
  await expect.poll(() => useGift.getState().gift?.stage).toBe('confirmed');
  // When the phone ends the browser, no clean-up runs.
  useGift.setState({gift: null});
  restart();
  visibility.mockRestore();
  returnToApp();
  await says('Thank you, Amina');
});

test('a member whose earlier prompt comes late, and who pays it while she is asked about a new one, gets no new one', async () => {
  const {contributions, enterPin} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await pressUntilSays(PAY, 'Send a new payment prompt?');
  enterPin();
  await press('button', 'Send prompt');
  await says('Thank you, Amina');
  expect(contributions).toHaveLength(1);
});

test('the keyboard opens for another amount when the member taps "Other", but not when she comes back for the phone number', async () => {
  await openGive();
  await press('radio', 'Other amount');
  const amount = await field('Other amount, in KES');
  expect(document.activeElement).toBe(amount);
  await userEvent.fill(amount, '300');
  await pressUntilSays(/^Pay 300 shillings/, 'Check your phone');
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await expect.poll(() => document.activeElement?.textContent).toBe('Give to Mbuyu Alliance');
  expect(await field('Other amount, in KES')).toHaveProperty('value', '300');
});

test('a real payment isn’t called a demonstration when the party has begun to take money meanwhile', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const {modes, contributions} = world.giving;
  const [party] = Object.keys(modes);
  modes[party!] = 'DEMO';
  openScreen('Give');
  await says('DEMO');
  modes[party!] = 'LIVE';
  await pressUntilSays(PAY, 'Check your phone');
  expect(screen.queryByText('DEMO · no money moves')).toBeNull();
  contributions[0]!.status = 'CONFIRMED';
  await says('Thank you, Amina');
  expect(screen.queryByText('Demo · no money moved')).toBeNull();
});

test('a tap on "Start again" just as the payment is confirmed doesn’t skip the thanks', async () => {
  const {enterPin} = await openGive();
  await press('button', PAY);
  const startAgain = await screen.findByRole('button', {name: 'Wrong number? Start again'});
  const {left, top} = startAgain.getBoundingClientRect();
  enterPin();
  const giveAgain = await screen.findByRole('button', {name: 'Give again'});
  const takesTap = () => giveAgain.contains(document.elementFromPoint(left + 50, top + 20));
  expect(takesTap()).toBe(false);
  await expect.poll(takesTap).toBe(true);
});

test('a gift paid after its page was closed shows its thanks at the next visit, and only once', async () => {
  const {enterPin, navigation} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  navigation.navigate('EventsList');
  enterPin();
  await expect.poll(() => useGift.getState().gift?.stage).toBe('confirmed');
  navigation.reset({routes: [{name: 'EventsList'}]});
  await expect.poll(() => useGift.getState().gift).toBeNull();
  navigation.navigate('Give');
  await says('Thank you, Amina');
  restart();
  await screen.findByRole('button', {name: PAY});
});

test('after the time-out, "Check again" finds a gift that was paid meanwhile', async () => {
  const {enterPin} = await openGive();
  await press('button', PAY);
  await waitForTimeout();
  enterPin();
  await pressUntilSays('Check again', 'Thank you, Amina');
});

test.each([
  ['the list of gifts shows it', null],
  ['the list of gifts can’t be read', 'cut'],
  ['the list of gifts comes late', 'slow'],
] as const)(
  'after a sign-out, pay asks first if a prompt may still be open, and then sends a new gift: %s',
  async (_, kind) => {
    const {contributions, signInAs, trouble} = await openGive();
    await press('button', PAY);
    await says('Check your phone');
    useAuthStore.getState().logout();
    await syncStoredGift();
    cleanup();
    await signInAs('amina');
    if (kind) trouble(kind, {path: '/api/fundraising/me/gifts', times: 3});
    openScreen('Give');
    await press('switch', /every month$/);
    await press('button', PAY);
    await says('Send a new payment prompt?');
    await press('button', 'Cancel');
    expect(contributions).toHaveLength(1);
    await press('button', PAY);
    await press('button', 'Send prompt');
    await says('Check your phone');
    expect(contributions.map(({monthlyOn}) => monthlyOn !== null)).toEqual([false, true]);
  },
);

test('if the server refuses the list of gifts, pay asks only while the phone remembers an open prompt', async () => {
  const {trouble} = await openGive();
  trouble('403', {path: '/api/fundraising/me/gifts', times: Infinity});
  await press('button', PAY);
  await says('Check your phone');
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  await pressUntilSays(PAY, 'Send a new payment prompt?');
});

test('a failed gift isn’t tried again for another appeal once its own has closed', async () => {
  const {world, contributions} = await openGive();
  await press('radio', 'Training for young candidates');
  await pressUntilSays(/^Pay /, 'Check your phone');
  contributions[0]!.status = 'FAILED';
  await says('The payment did not go through');
  world.giving.appeals[1]!.status = 'CLOSED';
  const loaded = vi.spyOn(apiClient, 'fundraisingAppeals');
  returnToApp();
  await expect.poll(() => loaded.mock.settledResults[0]?.type).toBe('fulfilled');
  await press('button', 'Try again');
  await says('Your gift');
  expect(screen.queryByRole('button', {name: PAY, busy: true})).toBeNull();
});

test('a failed gift isn’t tried again with another amount, which the member tapped while the first was being sent', async () => {
  const {contributions, trouble} = await openGive();
  trouble('slow', {path: GIVE, seconds: 1});
  await press('button', PAY);
  await press('radio', '500 shillings');
  await says('Check your phone');
  contributions[0]!.status = 'FAILED';
  await says('KES 200');
  await pressUntilSays('Try again', 'Your gift');
  expect(screen.queryByRole('button', {name: /^Pay 500 shillings/, busy: false})).not.toBeNull();
});

test('a failed gift can be tried again from the form, even if the appeals haven’t loaded yet', async () => {
  const {contributions, trouble} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  contributions[0]!.status = 'FAILED';
  trouble('cut', {path: '/api/fundraising/me/appeals'});
  restart();
  await says('The payment did not go through');
  await pressUntilSays('Try again', "Couldn't load the appeals");
  trouble('slow', {path: '/api/fundraising/me/appeals', seconds: 2});
  await press('button', 'Retry');
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(screen.queryByRole('button', {name: 'Retry', busy: true})).not.toBeNull();
  await says('Your gift');
});

test('a refused status request doesn’t end the wait for M-Pesa', async () => {
  const {trouble, world, enterPin} = await openGive();
  trouble('403', {path: '/api/fundraising/me/contributions'});
  await press('button', PAY);
  await expect.poll(() => world.troubles).toEqual([]);
  enterPin();
  await says('Thank you, Amina');
});

test('if the response to stopping a monthly gift was lost, the page shows whether it still runs', async () => {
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
  ['a light one', {primary: '#FFFF00'}],
  ['a medium one', {primary: '#7B7B7B'}],
  ['a medium one with a dark one', {primary: '#7B7B7B', secondary: '#101820'}],
  ['two similar ones', {primary: '#1F6F54', secondary: '#1F6F60'}],
  ['a light one with a dark one', {primary: '#F4B400', secondary: '#1F6F54'}],
])('the appeal can be read on the organisation’s colours: %s', (_, brand) => {
  const palette = cardPaletteOf(brand);
  const {chip, onChip, secondaryText} = coloursOn(palette);
  for (const [text, ground] of [
    [palette.onBand, palette.band],
    [secondaryText, palette.band],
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
])('in a sentence, the title "%s" in the language "%s" becomes "%s"', (title, lang, inSentence) =>
  expect(titleInSentence(title, lang)).toBe(inSentence),
);

test('a phone number that changes in the profile gets the payment prompt', async () => {
  await openGive();
  await says('M-Pesa 07•• ••• 001');
  useAuthStore.getState().changeProfile({phone: '+254722000999'});
  await says('M-Pesa 07•• ••• 999');
});

test('the title and description of an appeal are shown in full', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [appeal] = server.world.giving.appeals;
  appeal!.title = 'Westlands Constituency Branch Office: iron sheets and timber for the roof';
  appeal!.description = `${'The rains came through the roof. '.repeat(8)}What is left over goes to the youth league.`;
  openScreen('Give');
  const {scrollHeight, clientHeight} = await says(appeal!.description);
  expect(scrollHeight).toBe(clientHeight);
  const [, title] = await screen.findAllByText(appeal!.title);
  expect(title!.scrollWidth).toBe(title!.clientWidth);
});

test('a phone number pasted with invisible characters gets the payment prompt', async () => {
  const {contributions} = await openGive();
  await press('link', 'Change the M-Pesa number');
  await userEvent.fill(await field('M-Pesa number'), '\u202a+254 712 345 678\u202c');
  await press('button', PAY);
  await says('Check your phone');
  expect(contributions.at(-1)?.phone).toBe('254712345678');
});

test('on the thanks page, the phone’s status bar has the colour of the page’s top', async () => {
  const {enterPin} = await openGive();
  await press('button', PAY);
  await says('Check your phone');
  enterPin();
  await says('Thank you, Amina');
  expect(document.documentElement.style.backgroundColor).toBe('rgb(0, 184, 148)');
});

test('a member whose chosen appeal closes while she types reads above the pay button where her gift would go now', async () => {
  const {world} = await openGive();
  await press('radio', 'Training for young candidates');
  await press('link', 'Change the M-Pesa number');
  const number = await field('M-Pesa number');
  number.focus();
  const payTakesTap = () => {
    const pay = screen.getByRole('button', {name: /^Pay /});
    const {left, top} = pay.getBoundingClientRect();
    return pay.contains(document.elementFromPoint(left + 50, top + 20));
  };
  await expect.poll(payTakesTap).toBe(true);

  world.giving.appeals[1]!.status = 'CLOSED';
  returnToApp();
  const closed = /^The appeal that you chose has closed.* Branch Office Roof Fund$/;
  await says(closed);
  // A tap that is under way was meant for the other appeal.
  expect(payTakesTap()).toBe(false);
  await expect.poll(payTakesTap).toBe(true);
  expect(document.activeElement).toBe(number);

  await pressUntilSays(PAY, 'Check your phone');
  await pressUntilSays('Wrong number? Start again', 'Your gift');
  expect(screen.queryByText(closed)).toBeNull();
});
