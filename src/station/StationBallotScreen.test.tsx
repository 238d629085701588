import {act, renderHook, screen, waitFor, within} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {beforeEach, expect, test, vi} from 'vitest';
import type {Election} from '../../server/elections/records';
import {hears, openScreen, press, pressUntil, says} from '../app/testing';
import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {queryAllBySpokenLabel} from '../ui/testing';
import {stationBallotBox} from './stationBallotBox';
import {closeStation} from './stationMode';
import {IDLE_SECONDS} from './stationRules';
import {useStationStore} from './stationStore';
import {cancelVote, handOver, openVote} from './stationVote';
import {atStation, IN_PERSON} from './testing';
import {useIdle} from './useIdle';

const RACES = ['Party leader', 'Deputy leader', 'Secretary-General'];

/** Hands the tablet to a member and opens her ballot on it. */
async function openStationBallot() {
  const {server, find, optionOf} = await atStation();
  const option = optionOf('Party leaders 2026');
  const {id} = option;
  const election = server.world.elections.find(known => known.id === id)!;
  await openVote(await find('Amina'), option, IN_PERSON);
  Object.assign(server.world.stationVotes[0]!, {facePassed: true, documentPassed: true});
  await handOver();
  const {navigation, route} = openScreen('StationHome');
  await waitFor(() => expect(navigation.isReady()).toBe(true));
  navigation.navigate('StationBallot', {electionId: id, station: true});
  await says('Private');
  const votes = () => server.world.votes.filter(({electionId}) => electionId === id);
  return {server, election, navigation, route, votes, castPath: `/api/station/vote/${id}/cast`};
}
async function chooseAll() {
  for (const title of RACES) {
    await screen.findByRole('heading', {name: title});
    (await screen.findAllByRole('radio'))[0]!.click();
    await press('button', /^(Next: |Review and cast)/);
  }
}

/** Returns whether the browser would ask before it reloads the page. */
const asksBeforeReload = () => !window.dispatchEvent(new Event('beforeunload', {cancelable: true}));

/** Puts the tablet to sleep and wakes it up. */
function sleep() {
  const page = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  page.mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
}

beforeEach(closeStation);

test('a member votes on the tablet although a response was lost, reads her codes, and gives the tablet back', async () => {
  const {server, navigation, route, votes, castPath} = await openStationBallot();
  expect(asksBeforeReload()).toBe(false);
  await chooseAll();
  expect(asksBeforeReload()).toBe(true);
  const cast = vi.spyOn(apiClient, 'stationVoteCast');
  server.trouble('lost', {path: castPath});
  server.trouble('503', {path: '/api/station/vote/elections'});
  await press('button', 'Cast ballot');
  await says('Not known yet');
  navigation.goBack();
  const dialog = await screen.findByRole('alertdialog', {name: 'Leave your ballot?'});
  within(dialog).getByText(/^Your ballot may have been recorded/);
  within(dialog).getByRole('button', {name: 'Keep voting'}).click();
  const announce = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  await pressUntil('button', 'Check again', () => screen.getByText(/^Write down/));
  const note = 'Write down or photograph your code now. This tablet keeps no copy.';
  await says(note);
  expect(announce).toHaveBeenCalledWith(note);
  expect(votes()).toHaveLength(3);
  expect(queryAllBySpokenLabel(`Receipt code ${[...votes()[0]!.receiptHash].join(' ')}`)).toHaveLength(1);
  expect(useStationStore.getState().vote).toBeNull();
  const [first, second] = cast.mock.calls;
  expect(second).toEqual(first);
  // No idempotency key was sent. The log leaves out the marks, and the signature that covers them.
  expect(server.requestsTo(castPath).map(({headers, body}) => ({headers, body}))).toEqual([
    {headers: {}},
    {headers: {}},
  ]);

  await pressUntil('button', 'Done · give the tablet back', () => expect(route()?.name).toBe('StationHome'));
  expect(announce).toHaveBeenLastCalledWith('Find a member');
  expect(asksBeforeReload()).toBe(false);
});

test('when a late ballot is recorded, its receipt replaces the message that it has not arrived', async () => {
  const {server, election, route, votes} = await openStationBallot();
  await chooseAll();
  vi.spyOn(apiClient, 'stationVoteCast').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  await press('button', 'Cast ballot');
  const message = () => screen.findByRole('alertdialog', {name: 'Your ballot has not arrived yet'});
  await message();
  // After a sleep, the message gives way to the question whether the member is still there.
  sleep();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  await press('button', 'Keep voting');
  await message();
  const {token} = server.world.stationVotes[0]!;
  await apiClient.stationVoteCast(election.id, token!, ballotFor(election, 0));
  window.dispatchEvent(new Event('online'));
  await says(/^Write down/);
  expect(queryAllBySpokenLabel(`Receipt code ${[...votes()[0]!.receiptHash].join(' ')}`)).toHaveLength(1);
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  // The member walks away. After a minute the tablet goes back, so that nobody else sees her codes.
  const later = Date.now() + 61_000;
  vi.spyOn(Date, 'now').mockImplementation(() => later);
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test('when the officer’s session ends during a cast, her sign-in page says that the ballot wasn’t cast', async () => {
  const {server, navigation} = await openStationBallot();
  await chooseAll();
  server.world.sessions = [];
  await press('button', 'Cast ballot');
  const dialog = await screen.findByRole('alertdialog', {name: 'Ballot not cast'});
  dialog.querySelector('button')!.click();
  navigation.navigate('Login');
  await says(/^The officer’s session ended before the ballot on this tablet was cast/);
});

/** Returns a ballot that marks the candidate at the index `place` in each race. */
const ballotFor = ({positions, candidates}: Election, place: number) => ({
  votes: positions.map(({id: positionId}) => ({
    positionId,
    candidateId: candidates.filter(candidate => candidate.positionId === positionId)[place]!.id,
  })),
});

test('if the server refuses a used token, the member gets no codes, but isn’t told that she had voted before', async () => {
  const {server, election, castPath} = await openStationBallot();
  server.trouble('lost', {path: castPath});
  server.trouble('403', {path: castPath});
  expect(await stationBallotBox(election.id).cast(ballotFor(election, 0))).toMatchObject({
    state: 'recorded',
    receipt: {codes: [], warning: null},
  });
});

test.each([
  ['lost', {state: 'recorded', receipt: {codes: [{}, {}, {}], warning: null}}],
  // "Voting has closed" doesn't mean "not cast": some servers say it even if the ballot was recorded before.
  ['cut', {state: 'unknown'}],
] as const)(
  'when voting closes while a ballot’s outcome is unknown (%s), the tablet sends the ballot again to find out',
  async (kind, outcome) => {
    const {server, election, castPath} = await openStationBallot();
    server.trouble(kind, {path: castPath});
    server.trouble('503', {path: '/api/station/vote/elections'});
    const ballotBox = stationBallotBox(election.id);
    expect(await ballotBox.cast(ballotFor(election, 0))).toEqual({state: 'unknown'});
    election.status = 'VOTING_CLOSED';
    for (const vote of server.world.stationVotes) vote.endsAt = 0;
    expect(await ballotBox.checkAgain()).toMatchObject(outcome);
  },
);

test('a member has the full time for her ballot, however long the officer took to hand her the tablet', async () => {
  const {server, find, optionOf} = await atStation();
  const option = optionOf('Party leaders 2026');
  await openVote(await find('Amina'), option, IN_PERSON);
  Object.assign(server.world.stationVotes[0]!, {facePassed: true, documentPassed: true});
  server.world.aheadMs += 14 * 60_000;
  await handOver();
  server.world.aheadMs += 14 * 60_000;
  const election = server.world.elections.find(({id}) => id === option.id)!;
  expect(await stationBallotBox(option.id).cast(ballotFor(election, 0))).toMatchObject({state: 'recorded'});
});

test('after two different ballots were sent, the member reads that the codes may be of either', async () => {
  const {election} = await openStationBallot();
  const [first, second] = [ballotFor(election, 0), ballotFor(election, 1)];
  const ballotBox = stationBallotBox(election.id);
  vi.spyOn(apiClient, 'stationVoteCast').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  expect(await ballotBox.cast(first)).toMatchObject({state: 'notCast', mayComeLate: true});
  await apiClient.stationVoteCast(election.id, useStationStore.getState().vote!.token!, first);
  expect(await ballotBox.cast(second)).toMatchObject({receipt: {warning: 'elections.ballot.oneOfThem'}});
});

test('the tablet is given back without a vote only if the member confirms it', async () => {
  const {server, route} = await openStationBallot();
  await press('button', 'Back');
  const dialog = await screen.findByRole('alertdialog', {name: 'Give the tablet back without voting?'});
  expect(route()?.name).toBe('StationBallot');
  [...dialog.querySelectorAll('button')].find(({textContent}) => textContent === 'Give it back')!.click();
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
  await expect.poll(() => server.world.stationVotes[0]!.state).toBe('cancelled');
});

test('when voting has ended, a ballot on the tablet says so, and leads back to the officer without a question', async () => {
  const {election, route} = await openStationBallot();
  election.status = 'VOTING_CLOSED';
  window.dispatchEvent(new Event('online'));
  await says('Voting is closed');
  await press('button', 'Go back');
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test('a member’s ranking, which the page holds for screen readers, is gone once the officer has the tablet back', async () => {
  await openStationBallot();
  AccessibilityInfo.announceForAccessibility('1. Achieng Kinyua');
  await hears('1. Achieng Kinyua');
  await cancelVote();
  expect(screen.queryByText('1. Achieng Kinyua', {ignore: false})).toBeNull();
});

test('once the vote is cancelled, going back leads from the ballot to the officer’s page without a question', async () => {
  const {navigation, route} = await openStationBallot();
  await cancelVote();
  navigation.goBack();
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test.each<[string, (radio: HTMLElement) => void]>([
  ['by a screen reader or a keyboard', radio => radio.focus()],
  ['with a finger', radio => radio.dispatchEvent(new PointerEvent('pointerdown', {bubbles: true}))],
])('a member who votes %s counts as still there', async (_, touch) => {
  await openStationBallot();
  const [first] = await screen.findAllByRole('radio');
  const timers = vi.spyOn(globalThis, 'setTimeout');
  touch(first!);
  expect(timers).toHaveBeenCalledWith(expect.any(Function), IDLE_SECONDS * 1000);
});

test('a member whose ballot is being sent counts as still there', async () => {
  await openStationBallot();
  await chooseAll();
  vi.spyOn(apiClient, 'stationVoteCast').mockReturnValue(new Promise(() => {}));
  await press('button', 'Cast ballot');
  act(sleep);
  screen.getByRole('button', {name: 'Cast ballot'});
});

test('the question whether a member is still there comes only after the full time without a touch', () => {
  vi.useFakeTimers();
  const {result, rerender} = renderHook(isWatched => useIdle(120, isWatched), {initialProps: true});
  const pass = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000));
  const isAsked = () => result.current.isIdle;
  for (let touches = 0; touches < 3; touches += 1) {
    pass(100);
    result.current.noteTouch();
  }
  expect(isAsked()).toBe(false);
  // The ballot takes long to be sent, and is refused in the end. From then on the time starts anew.
  rerender(false);
  result.current.noteTouch();
  pass(130);
  expect(isAsked()).toBe(false);
  rerender(true);
  pass(100);
  expect(isAsked()).toBe(false);
  pass(20);
  expect(isAsked()).toBe(true);
});

test('when a member has walked away, her marks are hidden, and then the tablet goes back to the officer', async () => {
  const {server, route} = await openStationBallot();
  (await screen.findAllByRole('radio'))[0]!.click();
  await press('button', 'Back');
  await screen.findByRole('alertdialog');
  sleep();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  const question = await says('Give the tablet back without voting?');
  // With the focus on the question, a screen reader reads it.
  await waitFor(() => expect(document.activeElement).toBe(question));
  expect(screen.queryByRole('radio')).toBeNull();
  await press('button', 'Keep voting');
  await waitFor(() => expect(screen.getAllByRole('radio', {checked: true})).toHaveLength(1));

  sleep();
  await screen.findByRole('button', {name: 'Give it back'});
  const later = Date.now() + 61_000;
  vi.spyOn(Date, 'now').mockImplementation(() => later);
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
  await expect.poll(() => server.world.stationVotes[0]!.state).toBe('cancelled');
});

/** Taps where a button is, as soon as it appears by itself. */
async function tapAtOnce(name: string) {
  const button = await vi.waitUntil(() => screen.queryByRole('button', {name}), {interval: 1});
  const {x, y} = button.getBoundingClientRect();
  (document.elementFromPoint(x + 40, y + 20) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 500));
}

test('a member who taps just as the tablet asks whether she is still there doesn’t cancel her vote', async () => {
  const {server} = await openStationBallot();
  sleep();
  await tapAtOnce('Give it back');
  expect(server.world.stationVotes[0]!.state).toBe('open');
  await press('button', 'Keep voting');
  await screen.findAllByRole('radio');
});

test('a member who taps just as the receipt of her late ballot appears still reads her codes', async () => {
  const {server, election} = await openStationBallot();
  await chooseAll();
  vi.spyOn(apiClient, 'stationVoteCast').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  await press('button', 'Cast ballot');
  (await screen.findByRole('alertdialog')).querySelector('button')!.click();
  await apiClient.stationVoteCast(election.id, server.world.stationVotes[0]!.token!, ballotFor(election, 0));
  window.dispatchEvent(new Event('online'));
  await tapAtOnce('Done · give the tablet back');
  await says(/^Write down/);
});

test('a member who presses “Cast ballot” once too often doesn’t close her receipt', async () => {
  const {route} = await openStationBallot();
  await chooseAll();
  await press('button', 'Cast ballot');
  const doneButton = await screen.findByRole('button', {name: 'Done · give the tablet back'});
  await new Promise(resolve => setTimeout(resolve, 700));
  doneButton.click();
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(route()?.name).toBe('StationBallot');
});

test('a member who taps just as the tablet goes back doesn’t end station mode', async () => {
  await openStationBallot();
  sleep();
  await screen.findByRole('button', {name: 'Give it back'});
  const later = Date.now() + 61_000;
  vi.spyOn(Date, 'now').mockImplementation(() => later);
  await tapAtOnce('Leave');
  expect(useStationStore.getState().active).toBe(true);
});
