import {act, renderHook, screen, waitFor, within} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {afterEach, beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import type {Election} from '../../server/elections/records';
import {hears, openScreen, press, pressUntil, says} from '../app/testing';
import {ApiError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {heard} from '../ui/testing';
import {closeStation} from './stationMode';
import {UNTOUCHED_SECONDS} from './stationRules';
import {useStationStore} from './stationStore';
import {stationUrn} from './stationUrn';
import {atStation, IN_PERSON} from './testing';
import {useUntouched} from './useUntouched';
import {handOver, openVote, stopVote} from './voteCheck';

const RACES = ['Party leader', 'Deputy leader', 'Secretary-General'];

/** The tablet in the hands of a member, with her ballot open. */
async function handedOver() {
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

/** Whether the browser would ask before it loads the page again. */
const asksBeforeReload = () => !window.dispatchEvent(new Event('beforeunload', {cancelable: true}));

/** The tablet goes dark, and is woken up. */
function sleep() {
  const page = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  page.mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
}

beforeEach(closeStation);
afterEach(() => void vi.restoreAllMocks());

test('a member votes on the tablet though an answer was lost, reads her codes, and gives it back', async () => {
  const {server, navigation, route, votes, castPath} = await handedOver();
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
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  await pressUntil('button', 'Check again', () => screen.getByText(/^Write down/));
  const note = 'Write down or photograph your code now. This tablet keeps no copy.';
  await says(note);
  expect(say).toHaveBeenCalledWith(note);
  expect(votes()).toHaveLength(3);
  expect(heard(`Receipt code ${[...votes()[0]!.receiptHash].join(' ')}`)).toHaveLength(1);
  expect(useStationStore.getState().vote).toBeNull();
  const [first, second] = cast.mock.calls;
  expect(second).toEqual(first);
  // Neither a key nor, in what the server keeps, a signature, which covers the marks.
  expect(server.requestsTo(castPath).map(({headers, body}) => ({headers, body}))).toEqual([
    {headers: {}},
    {headers: {}},
  ]);

  await press('button', 'Done · give the tablet back');
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
  expect(say).toHaveBeenLastCalledWith('Find a member');
  expect(asksBeforeReload()).toBe(false);
});

test('a ballot that comes in while its member reads that it hasn’t takes the place of that message', async () => {
  const {server, election, route, votes} = await handedOver();
  await chooseAll();
  vi.spyOn(apiClient, 'stationVoteCast').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  await press('button', 'Cast ballot');
  const message = () => screen.findByRole('alertdialog', {name: 'Your ballot has not arrived yet'});
  await message();
  // While she waits for it, the message hides no question whether she is still there.
  sleep();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  await press('button', 'Keep voting');
  await message();
  const {token} = server.world.stationVotes[0]!;
  await apiClient.stationVoteCast(election.id, token!, ballotFor(election, 0));
  window.dispatchEvent(new Event('online'));
  await says(/^Write down/);
  expect(heard(`Receipt code ${[...votes()[0]!.receiptHash].join(' ')}`)).toHaveLength(1);
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());

  // She walks off, and nobody else sees her codes.
  const later = Date.now() + 61_000;
  vi.spyOn(Date, 'now').mockImplementation(() => later);
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test('when the officer’s session ends with a cast, her sign-in page says that the ballot wasn’t cast', async () => {
  const {server, navigation} = await handedOver();
  await chooseAll();
  server.world.sessions = [];
  await press('button', 'Cast ballot');
  const dialog = await screen.findByRole('alertdialog', {name: 'Ballot not cast'});
  dialog.querySelector('button')!.click();
  navigation.navigate('Login');
  await says(/^The officer’s session ended before the ballot on this tablet was cast/);
});

/** The ballot that names each race's candidate at `place`. */
const ballotFor = ({positions, candidates}: Election, place: number) => ({
  votes: positions.map(({id: positionId}) => ({
    positionId,
    candidateId: candidates.filter(candidate => candidate.positionId === positionId)[place]!.id,
  })),
});

test('a server that takes a used token no more leaves her without codes, but never tells her that she had voted before', async () => {
  const {server, election, castPath} = await handedOver();
  server.trouble('lost', {path: castPath});
  server.trouble('403', {path: castPath});
  expect(await stationUrn(election.id).cast(ballotFor(election, 0))).toMatchObject({
    state: 'recorded',
    receipt: {codes: [], doubt: null},
  });
});

test.each([
  ['lost', {state: 'recorded', receipt: {codes: [{}, {}, {}], doubt: null}}],
  // Her ballot may have come before the end: some servers look at the time first.
  ['cut', {state: 'unknown'}],
] as const)(
  'when voting closes before the tablet knows what became of a ballot (%s), only her token can tell',
  async (kind, outcome) => {
    const {server, election, castPath} = await handedOver();
    server.trouble(kind, {path: castPath});
    server.trouble('503', {path: '/api/station/vote/elections'});
    const urn = stationUrn(election.id);
    expect(await urn.cast(ballotFor(election, 0))).toEqual({state: 'unknown'});
    election.status = 'VOTING_CLOSED';
    for (const vote of server.world.stationVotes) vote.endsAt = 0;
    expect(await urn.lookAgain()).toMatchObject(outcome);
  },
);

test('codes that her token brings after she has changed her mind may be of either ballot, and she is told so', async () => {
  const {election} = await handedOver();
  const [first, second] = [ballotFor(election, 0), ballotFor(election, 1)];
  const urn = stationUrn(election.id);
  vi.spyOn(apiClient, 'stationVoteCast').mockRejectedValueOnce(new ApiError('Too late', 0, 'timeout'));
  expect(await urn.cast(first)).toMatchObject({state: 'notCast', mayComeLate: true});
  await apiClient.stationVoteCast(election.id, useStationStore.getState().vote!.token!, first);
  expect(await urn.cast(second)).toMatchObject({receipt: {doubt: 'elections.ballot.oneOfThem'}});
});

test('the tablet is given back without a vote only when the member says so', async () => {
  const {server, route} = await handedOver();
  await press('button', 'Back');
  const dialog = await screen.findByRole('alertdialog', {name: 'Give the tablet back without voting?'});
  expect(route()?.name).toBe('StationBallot');
  [...dialog.querySelectorAll('button')].find(({textContent}) => textContent === 'Give it back')!.click();
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
  await expect.poll(() => server.world.stationVotes[0]!.state).toBe('cancelled');
});

test('when voting has ended, a ballot on the tablet says so, and leads back to the officer without a question', async () => {
  const {election, route} = await handedOver();
  election.status = 'VOTING_CLOSED';
  window.dispatchEvent(new Event('online'));
  await says('Voting is closed');
  await press('button', 'Go back');
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test('her order of candidates can’t be read any more once the tablet is the officer’s', async () => {
  await handedOver();
  AccessibilityInfo.announceForAccessibility('1. Achieng Kinyua');
  await hears('1. Achieng Kinyua');
  await stopVote();
  expect(screen.queryByText('1. Achieng Kinyua', {ignore: false})).toBeNull();
});

test('an officer who stops the vote just as the tablet changes hands is not asked again', async () => {
  const {navigation, route} = await handedOver();
  await stopVote();
  navigation.goBack();
  await waitFor(() => expect(route()?.name).toBe('StationHome'));
});

test.each<[string, (radio: HTMLElement) => void]>([
  ['by a screen reader or a keyboard', radio => radio.focus()],
  ['with a finger', radio => radio.dispatchEvent(new PointerEvent('pointerdown', {bubbles: true}))],
])('who votes %s has not walked away', async (_, touch) => {
  await handedOver();
  const [first] = await screen.findAllByRole('radio');
  const timers = vi.spyOn(globalThis, 'setTimeout');
  touch(first!);
  expect(timers).toHaveBeenCalledWith(expect.any(Function), UNTOUCHED_SECONDS * 1000);
});

test('who waits for her ballot to arrive has not walked away', async () => {
  await handedOver();
  await chooseAll();
  vi.spyOn(apiClient, 'stationVoteCast').mockReturnValue(new Promise(() => {}));
  await press('button', 'Cast ballot');
  act(sleep);
  screen.getByRole('button', {name: 'Cast ballot'});
});

test('nobody is asked whether she is still there before she has touched nothing for as long as that', () => {
  vi.useFakeTimers();
  onTestFinished(() => void vi.useRealTimers());
  const {result, rerender} = renderHook(isWatched => useUntouched(120, isWatched), {initialProps: true});
  const pass = (seconds: number) => act(() => vi.advanceTimersByTime(seconds * 1000));
  const isAsked = () => result.current.isUntouched;
  for (let touches = 0; touches < 3; touches += 1) {
    pass(100);
    result.current.noteTouch();
  }
  expect(isAsked()).toBe(false);
  // Her ballot is on its way, which takes long. She touches the page, and learns that it wasn't taken.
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

test('the marks of a member who has walked away go out of sight, and then the tablet goes back', async () => {
  const {server, route} = await handedOver();
  (await screen.findAllByRole('radio'))[0]!.click();
  await press('button', 'Back');
  await screen.findByRole('alertdialog');
  sleep();
  await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull());
  const question = await says('Give the tablet back without voting?');
  // Who can't see the page hears what it asks.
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
