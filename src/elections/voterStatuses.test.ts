import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {cacheAnswer} from '../core/storage/cachedAnswers';
import {askForElections} from './readElections';
import {receiptCodesOf} from './receiptCodes';
import {
  askForVoterStatuses,
  askWhetherVoted,
  couldNotCheck,
  noteCastBallot,
  noteSentBallot,
  useVoterRecords,
} from './voterStatuses';

test('if the server sends the elections in several pages, all pages are loaded', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [first] = server.world.elections;
  server.world.elections = Array.from({length: 103}, (_, index) => ({...first!, id: `e${index}`}));
  expect((await askForElections()).elections.map(({id}) => id)).toEqual(
    server.world.elections.map(({id}) => id),
  );
  expect(server.requestsTo('/api/elections')).toHaveLength(3);
});

test('if the second page of elections fails, those of the first page and those in the cache are still there', async () => {
  const server = practice();
  const [first] = server.world.elections;
  server.world.elections.push(...Array.from({length: 60}, (_, at) => ({...first!, id: `more-${at}`})));
  await server.signInAs('amina');
  const {fetch} = globalThis;
  let answer = () => new Response(null, {status: 503});
  globalThis.fetch = async (input, init) =>
    String(input).includes('page=2') ? answer() : fetch(input, init);
  expect(await askForElections()).toMatchObject({elections: {length: 50}, isPart: true});
  await cacheAnswer('elections', server.world.elections);
  expect((await askForElections()).elections).toHaveLength(server.world.elections.length);
  // The server answers that there is no second page.
  answer = () => Response.json({success: false, error: 'No such page.'}, {status: 404});
  expect(await askForElections()).toMatchObject({elections: {length: 50}, isPart: false});
});

test('a failed request doesn’t remove a member’s voter statuses, and the next member doesn’t see them', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {elections} = await askForElections();
  const idOf = (title: string) => elections.find(election => election.title === title)!.id;
  const [voted, open, coast] = ['Branch officials 2026', 'Policy council', 'Coast women’s league'].map(idOf);
  const {result} = renderHook(useVoterRecords);
  const participations = () => [voted, open, coast].map(id => result.current[id!]?.participation);
  const askAgain = async () => {
    forgetRecentAnswers();
    server.world.requests = [];
    await act(async () => void (await askForVoterStatuses(elections)));
    return server.world.requests.length;
  };
  server.trouble('503', {path: `/api/voting/${open}`});
  expect(await askAgain()).toBe(11);
  expect(participations()).toEqual(['voted', 'unknown', 'notOnRoll']);

  // Elections with receipt codes or results can't change any more, so they aren't asked for again.
  expect(await askAgain()).toBe(6);
  expect(participations()).toEqual(['voted', 'notVoted', 'notOnRoll']);
  expect(couldNotCheck(result.current[open!])).toBe(false);

  server.trouble('503', {times: 99});
  await askAgain();
  expect(participations()).toEqual(['voted', 'notVoted', 'notOnRoll']);
  expect(couldNotCheck(result.current[open!])).toBe(true);

  server.endTrouble();
  await server.signInAs('brian');
  await waitFor(() => expect(result.current).toEqual({}));
});

test('a page isn’t drawn again for unchanged voter statuses, nor for those of elections that it doesn’t show', async () => {
  await practice().signInAs('amina');
  const [shown, ...others] = (await askForElections()).elections;
  let draws = 0;
  const {result} = renderHook(() => {
    draws += 1;
    return useVoterRecords([shown!]);
  });
  await act(() => askForVoterStatuses(others));
  expect(draws).toBe(1);
  await act(() => askForVoterStatuses([shown!]));
  expect(result.current[shown!.id]?.participation).toBe('voted');
  draws = 0;
  await act(async () => expect(await askWhetherVoted(shown!.id)).toMatchObject({hasVoted: true}));
  expect(draws).toBe(0);
});

test('an old election without a voter status isn’t called unchecked, and a refresh shows that the member has voted', async () => {
  const {signInAs, world} = practice();
  await signInAs('amina');
  const election = world.elections.find(({title}) => title === 'Branch officials 2026')!;
  const {result} = renderHook(useVoterRecords);
  const getStatus = vi
    .spyOn(apiClient, 'getVoterStatus')
    .mockRejectedValueOnce(new ApiError('Not found.', 404));
  for (let visit = 1; visit <= 2; visit++) {
    await act(() => askForVoterStatuses([election]));
    expect(couldNotCheck(result.current[election.id])).toBe(false);
  }
  expect(getStatus).toHaveBeenCalledOnce();
  forgetRecentAnswers();
  await act(() => askForVoterStatuses([election]));
  expect(result.current[election.id]?.participation).toBe('voted');
});

test.each([
  ['an empty voter status', () => new Response(null, {status: 204})],
  ['a voter status that doesn’t exist yet', () => Response.json({message: 'Not found.'}, {status: 404})],
])('%s lets a member vote, but doesn’t count as "not voted" once a ballot was sent', async (_, answer) => {
  const server = practice();
  await server.signInAs('amina');
  const [open] = (await askForElections()).elections.filter(({status}) => status === 'VOTING_OPEN');
  const {result} = renderHook(useVoterRecords);
  globalThis.fetch = async () => answer();
  await act(() => askForVoterStatuses([open!]));
  expect(result.current[open!.id]).toMatchObject({participation: 'notVoted'});
  expect(couldNotCheck(result.current[open!.id])).toBe(false);
  act(() => noteSentBallot(open!.id));
  await act(async () => expect(await askWhetherVoted(open!.id)).toBeNull());
  expect(result.current[open!.id]?.participation).toBe('unknown');

  globalThis.fetch = async () => Response.json({hasVoted: true});
  await act(async () => void (await askWhetherVoted(open!.id)));
  globalThis.fetch = async () => answer();
  forgetRecentAnswers();
  await act(() => askForVoterStatuses([open!]));
  expect(result.current[open!.id]?.participation).toBe('voted');
});

test('a new voter status replaces the one before, unless receipt codes that were known are missing from it', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [election] = (await askForElections()).elections.filter(({status}) => status === 'VOTING_OPEN');
  const {id} = election!;
  const {result} = renderHook(useVoterRecords);
  const participation = () => result.current[id]?.participation;
  const getStatus = vi.spyOn(apiClient, 'getVoterStatus').mockResolvedValueOnce({hasVoted: true});
  onTestFinished(() => getStatus.mockRestore());
  await act(() => askForVoterStatuses([election!]));
  expect(participation()).toBe('voted');
  // A refused request doesn't tell whether the member has voted.
  server.trouble('403', {path: `/api/voting/${id}/status`});
  await act(() => askWhetherVoted(id));
  expect(participation()).toBe('voted');
  await act(() => askWhetherVoted(id));
  expect(participation()).toBe('notVoted');

  const earlier = askWhetherVoted(id);
  const positions = ['A1', 'B2'].map(receiptHash => ({voted: true, receiptHash}));
  act(() => noteCastBallot(id, {hasVoted: true, positions}));
  await act(() => earlier);
  // The server's next answer is out of date and lacks one code. The request after that fails.
  getStatus.mockResolvedValueOnce({hasVoted: true, positions: positions.slice(1)});
  await act(() => askWhetherVoted(id));
  server.trouble('cut', {path: `/api/voting/${id}/status`});
  await act(() => askWhetherVoted(id));
  expect(participation()).toBe('voted');
  expect(receiptCodesOf(result.current[id]!.status)).toHaveLength(2);
  expect(couldNotCheck(result.current[id])).toBe(false);
});

test('if receipt codes are missing at first, a refresh loads them, even after the election is over', async () => {
  const {signInAs, world} = practice();
  await signInAs('amina');
  const election = world.elections.find(({title}) => title === 'Branch officials 2026')!;
  const {result} = renderHook(useVoterRecords);
  const codes = () => receiptCodesOf(result.current[election.id]?.status ?? null).length;
  const positions = [{voted: true, receiptHash: 'A1'}, {voted: true}];
  const getStatus = vi
    .spyOn(apiClient, 'getVoterStatus')
    .mockResolvedValueOnce({hasVoted: true})
    .mockRejectedValueOnce(unreachableError())
    .mockResolvedValueOnce({votedPositions: 2, positions});
  onTestFinished(() => getStatus.mockRestore());
  await act(() => askForVoterStatuses([election]));
  await act(() => askForVoterStatuses([election]));
  expect([codes(), getStatus.mock.calls.length]).toEqual([0, 1]);
  const refresh = () => {
    forgetRecentAnswers();
    return act(() => askForVoterStatuses([election]));
  };
  await refresh();
  // Although this request failed, it is still known that the member has voted.
  expect(couldNotCheck(result.current[election.id])).toBe(false);
  await refresh();
  expect(codes()).toBe(1);
  await refresh();
  expect(codes()).toBe(2);
});

test('among hundreds of elections, the voter status of an open one is requested first, and only a few requests run at once', () => {
  const ask = vi.spyOn(apiClient, 'getVoterStatus').mockReturnValue(new Promise(() => {}));
  onTestFinished(() => ask.mockRestore());
  const over = Array.from({length: 300}, (_, index) => ({id: `over-${index}`, status: 'ARCHIVED'}));
  void askForVoterStatuses([...over, {id: 'open', status: 'VOTING_OPEN'}]);
  expect(ask.mock.calls[0]).toEqual(['open']);
  expect(ask.mock.calls.length).toBeLessThan(10);
});
