import {NavigationContext} from '@react-navigation/native';
import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {happens, oneOf, seedChance} from '../../app/badConnection';
import {ApiError, unreachableError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {EMPTY_ANSWER} from '../../core/readers';
import {stationBallotBox} from '../../station/stationBallotBox';
import {useStationStore} from '../../station/stationStore';
import type {BallotBox} from './BallotBox';
import {memberBallotBox} from './memberBallotBox';
import {useCast} from './useCast';

/** How many members vote on each device. Random numbers and time are faked, so that every run is the same. */
const VOTERS = Number(import.meta.env.VITE_VOTERS ?? 500);

afterEach(cleanup);

const wait = (seconds: number) => new Promise(resolve => setTimeout(resolve, seconds * 1000));

interface Ballot {
  votes: {candidateId: string}[];
  stationToken?: string;
}

/** Fakes the server for one member's vote, on a connection that fails at random until `isGood` is set. */
function fakeServer(logEvent: (event: string) => void) {
  const server = {recorded: '', castAt: '', isClosed: false, isGood: false, checksTimeFirst: happens(0.5)};

  function record({votes, stationToken}: Ballot) {
    // Some servers check the closing time first, others first look for a recorded ballot.
    if (server.isClosed && (server.checksTimeFirst || !server.recorded)) {
      throw new ApiError('Voting has closed', 409, 'voting_closed');
    }
    // For a second ballot with the same station token, the server returns the codes of the first one.
    if (server.recorded && !stationToken) throw new ApiError('You have already voted', 409);
    if (server.recorded) return;
    Object.assign(server, {recorded: votes[0]!.candidateId, castAt: new Date().toISOString()});
    logEvent(`the server records ${server.recorded}`);
  }

  async function answer(method: string, path: string, body: unknown) {
    const isCast = path.endsWith('/cast');
    if (!server.isGood) {
      // The app stops waiting for a cast after 45 seconds, for other requests after 15. They may still arrive later.
      await wait(isCast ? oneOf(0, 10, 48, 55, 70) : oneOf(0, 0, 4, 8, 20));
      if (happens(0.1)) throw unreachableError();
      // The API client turns a refusal with status 200 into a 422.
      if (happens(0.15)) throw new ApiError('Not now', oneOf(403, 422, 429, 503));
      if (method === 'GET' && happens(0.2)) return EMPTY_ANSWER;
      if (method === 'POST' && happens(0.1)) {
        // The server answers 204, but records the ballot later or never.
        const doLater = async () => wait(oneOf(1, 30)).then(() => record(body as Ballot));
        if (isCast && happens(0.5)) doLater().catch(() => {});
        return EMPTY_ANSWER;
      }
    }
    if (isCast) record(body as Ballot);
    if (!server.isGood && happens(0.2)) throw unreachableError();
    const {recorded, castAt, isClosed} = server;
    if (isCast)
      return !server.isGood && happens(0.2) ? {} : {castAt, receipts: [{receiptHash: `Of ${recorded}`}]};
    const elections = isClosed ? [] : [{id: 'governor', state: recorded ? 'voted' : 'ready'}];
    return {hasVoted: recorded !== '', votedAt: castAt, elections};
  }

  vi.spyOn(apiClient, 'request').mockImplementation((method, path, body, _url, _headers, ms = 15_000) => {
    const timeout = wait(ms / 1000).then(() => {
      throw new ApiError('Too late', 0, 'timeout');
    });
    return Promise.race([answer(method, path, body), timeout]);
  });
  return server;
}

/**
 * Returns what the page says wrongly, or null. `sent` lists the candidate of each ballot sent; `recorded` is the candidate
 * of the one that the server has recorded, if any.
 */
function findUntruth(
  {receipt, problem, isCasting}: ReturnType<typeof useCast>,
  sent: string[],
  recorded: string,
) {
  const isLast = recorded === sent.at(-1);
  if (problem?.title === 'Ballot not cast' && recorded) return '"Not cast", but a ballot is recorded';
  if (!receipt) return null;
  if (!recorded) return 'A receipt without a vote';
  if (isCasting) return 'Recorded, but the ballot is still on its way';
  if (!receipt.warning && !isLast) return 'Recorded, but it was another ballot';
  if (receipt.warning === 'elections.ballot.earlierOne' && isLast) return '"Not cast", but it is recorded';
  if (receipt.warning && new Set(sent).size === 1) return 'Another ballot, but she has sent no other';
  return null;
}

/**
 * One member votes. After each failure she casts again, perhaps for another candidate; in the end the connection is
 * good.
 */
async function vote(seed: number, openBallotBox: () => BallotBox) {
  seedChance(seed);
  vi.useFakeTimers({now: 0});
  const log = [`Voter ${seed}`];
  const logEvent = (event: string) => log.push(`${Math.round(Date.now() / 1000)} s: ${event}`);
  const expectNo = (fault: string | null) => expect(fault, [...log, fault].join('\n')).toBeNull();

  const server = fakeServer(logEvent);
  const ballotBox = openBallotBox();
  const navigation = {isFocused: () => true, addListener: () => () => {}} as never;
  const {result: page} = renderHook(() => useCast(ballotBox, () => {}), {
    wrapper: ({children}) => <NavigationContext value={navigation}>{children}</NavigationContext>,
  });
  const sent: string[] = [];
  let lastMessage = '';

  function checkPage() {
    const {receipt, problem} = page.current;
    const message = receipt ? `recorded (${receipt.warning ?? 'no warning'})` : (problem?.title ?? '');
    if (message === lastMessage) return;
    lastMessage = message;
    if (message) logEvent(`the page says "${message}"`);
    expectNo(findUntruth(page.current, sent, server.recorded));
  }

  async function pass(seconds: number, until = () => false) {
    const end = Date.now() + seconds * 1000;
    void wait(seconds);
    while (Date.now() < end && !until()) {
      await act(async () => void vi.advanceTimersToNextTimer());
      checkPage();
    }
  }

  if (happens(0.3)) {
    void wait(oneOf(10, 60, 200)).then(() => {
      server.isClosed = true;
      logEvent('voting closes');
    });
  }
  for (let times = oneOf(2, 3, 4); times > 0; times -= 1) {
    const choice = oneOf('Achieng', 'Baraka');
    sent.push(choice);
    logEvent(`she casts ${choice}`);
    act(() => page.current.cast({votes: [{positionId: 'governor', candidateId: choice}]}));
    await pass(600, () => page.current.receipt !== null || page.current.problem !== null);
    const {problem, closeProblem} = page.current;
    // Some voters don't close the message.
    if (!problem || happens(0.2)) break;
    act(closeProblem);
    await pass(oneOf(1, 7, 20));
  }
  server.isGood = true;
  await pass(300, () => page.current.receipt !== null);
  // Once voting has closed, the page may say no more than that her ballot may have been recorded.
  if (!server.isClosed) {
    expectNo(server.recorded && !page.current.receipt ? 'Recorded, but she is never told' : null);
    expectNo(page.current.isOutcomeUnknown ? 'She never learns whether she has voted' : null);
  }
  cleanup();
}

test.each([
  ['a member’s phone', () => memberBallotBox('governor', 'token')],
  [
    'a station’s tablet',
    () => {
      useStationStore.setState({vote: {token: 'token', member: {id: 'amina'}} as never});
      return stationBallotBox('governor');
    },
  ],
])(
  'on a bad connection, %s never says anything untrue about a ballot',
  {timeout: VOTERS * 200},
  async (_, openBallotBox) => {
    for (let seed = 1; seed <= VOTERS; seed += 1) await vote(seed, openBallotBox);
  },
);
