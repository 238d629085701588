import {NavigationContext} from '@react-navigation/native';
import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {ApiError, unreachable} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {NOTHING} from '../../core/readers';
import {useStationStore} from '../../station/stationStore';
import {stationUrn} from '../../station/stationUrn';
import {memberUrn} from './memberUrn';
import type {Urn} from './Urn';
import {useCast} from './useCast';

/** So many members vote on each device. Chance and time are the test's own, so each of them fares the same every time. */
const VOTERS = Number(import.meta.env.VITE_VOTERS ?? 500);

afterEach(() => {
  cleanup();
  vi.useRealTimers();
  vi.restoreAllMocks();
});

const wait = (seconds: number) => new Promise(resolve => setTimeout(resolve, seconds * 1000));
const happens = (chance: number) => Math.random() < chance;
const oneOf = <Item,>(...items: Item[]) => items[Math.floor(Math.random() * items.length)]!;

function seedChance(seed: number) {
  let state = seed * 69_621;
  vi.spyOn(Math, 'random').mockImplementation(() => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  });
}

interface Ballot {
  votes: {candidateId: string}[];
  stationToken?: string;
}

/** The server's side of one member's vote, behind a line that is bad until it `isGood`. */
function farSide(tell: (event: string) => void) {
  const far = {stands: '', castAt: '', isClosed: false, isGood: false, looksAtTimeFirst: happens(0.5)};

  function take({votes, stationToken}: Ballot) {
    if (far.isClosed && (far.looksAtTimeFirst || !far.stands)) {
      throw new ApiError('Voting has closed', 409, 'voting_closed');
    }
    // A station's token brings the codes of its first ballot again, whatever it comes with.
    if (far.stands && !stationToken) throw new ApiError('You have already voted', 409);
    if (far.stands) return;
    Object.assign(far, {stands: votes[0]!.candidateId, castAt: new Date().toISOString()});
    tell(`the server records ${far.stands}`);
  }

  async function answer(method: string, path: string, body: unknown) {
    const isCast = path.endsWith('/cast');
    if (!far.isGood) {
      // The app gives up a ballot after 45 seconds and a question after 15; the server may get it all the same.
      await wait(isCast ? oneOf(0, 10, 48, 55, 70) : oneOf(0, 0, 4, 8, 20));
      if (happens(0.1)) throw unreachable();
      // A no that came with status 200 is a 422 by now.
      if (happens(0.15)) throw new ApiError('Not now', oneOf(403, 422, 429, 503));
      if (method === 'GET' && happens(0.2)) return NOTHING;
      if (method === 'POST' && happens(0.1)) {
        // A 204, though nothing is done, or not yet.
        const doLater = async () => wait(oneOf(1, 30)).then(() => take(body as Ballot));
        if (isCast && happens(0.5)) doLater().catch(() => {});
        return NOTHING;
      }
    }
    if (isCast) take(body as Ballot);
    if (!far.isGood && happens(0.2)) throw unreachable();
    const {stands, castAt, isClosed} = far;
    if (isCast) return !far.isGood && happens(0.2) ? {} : {castAt, receipts: [{receiptHash: `Of ${stands}`}]};
    const elections = isClosed ? [] : [{id: 'governor', state: stands ? 'voted' : 'ready'}];
    return {hasVoted: stands !== '', votedAt: castAt, elections};
  }

  vi.spyOn(apiClient, 'request').mockImplementation((method, path, body, _url, _headers, ms = 15_000) => {
    const givenUp = wait(ms / 1000).then(() => {
      throw new ApiError('Too late', 0, 'timeout');
    });
    return Promise.race([answer(method, path, body), givenUp]);
  });
  return far;
}

/** What is wrong with what the page says, after these ballots, while `stands` is in the urn. */
function untruth({receipt, problem, isCasting}: ReturnType<typeof useCast>, sent: string[], stands: string) {
  const isLast = stands === sent.at(-1);
  if (problem?.title === 'Ballot not cast' && stands) return '"Not cast", but a ballot stands';
  if (!receipt) return null;
  if (!stands) return 'A receipt without a vote';
  if (isCasting) return 'Recorded, but the ballot is still on its way';
  if (!receipt.doubt && !isLast) return 'Recorded, but another ballot stands';
  if (receipt.doubt === 'elections.ballot.earlierOne' && isLast) return '"Not cast", but it stands';
  if (receipt.doubt && new Set(sent).size === 1) return 'Another ballot, but she has sent no other';
  return null;
}

/** She casts; told that it failed she casts again, perhaps another choice; in the end the line is good. */
async function vote(seed: number, openUrn: () => Urn) {
  seedChance(seed);
  vi.useFakeTimers({now: 0});
  const course = [`Voter ${seed}`];
  const tell = (event: string) => course.push(`${Math.round(Date.now() / 1000)} s: ${event}`);
  const expectNo = (fault: string | null) => expect(fault, [...course, fault].join('\n')).toBeNull();

  const far = farSide(tell);
  const urn = openUrn();
  const navigation = {isFocused: () => true, addListener: () => () => {}} as never;
  const {result: page} = renderHook(() => useCast(urn, () => {}), {
    wrapper: ({children}) => <NavigationContext value={navigation}>{children}</NavigationContext>,
  });
  const sent: string[] = [];
  let said = '';

  function read() {
    const {receipt, problem} = page.current;
    const says = receipt ? `recorded (${receipt.doubt ?? 'no doubt'})` : (problem?.title ?? '');
    if (says === said) return;
    said = says;
    if (says) tell(`the page says "${says}"`);
    expectNo(untruth(page.current, sent, far.stands));
  }

  async function pass(seconds: number, until = () => false) {
    const end = Date.now() + seconds * 1000;
    void wait(seconds);
    while (Date.now() < end && !until()) {
      await act(async () => void vi.advanceTimersToNextTimer());
      read();
    }
  }

  if (happens(0.3)) {
    void wait(oneOf(10, 60, 200)).then(() => {
      far.isClosed = true;
      tell('voting closes');
    });
  }
  for (let times = oneOf(2, 3, 4); times > 0; times -= 1) {
    const choice = oneOf('Achieng', 'Baraka');
    sent.push(choice);
    tell(`she casts ${choice}`);
    act(() => page.current.cast({votes: [{positionId: 'governor', candidateId: choice}]}));
    await pass(600, () => page.current.receipt !== null || page.current.problem !== null);
    const {problem, forgetProblem} = page.current;
    // Some leave the message unanswered.
    if (!problem || happens(0.2)) break;
    act(forgetProblem);
    await pass(oneOf(1, 7, 20));
  }
  far.isGood = true;
  await pass(300, () => page.current.receipt !== null);
  // After the end her page says only that it may have been recorded.
  if (!far.isClosed) {
    expectNo(far.stands && !page.current.receipt ? 'Recorded, but she is never told' : null);
    expectNo(page.current.isUnknown ? 'She never learns whether she has voted' : null);
  }
  cleanup();
}

test.each([
  ['a member’s phone', () => memberUrn('governor', 'token')],
  [
    'a station’s tablet',
    () => {
      useStationStore.setState({vote: {token: 'token', member: {id: 'amina'}} as never});
      return stationUrn('governor');
    },
  ],
])(
  'however bad the line, %s says nothing of a ballot that isn’t so',
  {timeout: VOTERS * 200},
  async (_, openUrn) => {
    for (let seed = 1; seed <= VOTERS; seed += 1) await vote(seed, openUrn);
  },
);
