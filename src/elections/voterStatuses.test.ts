import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {apiClient} from '../core/api/apiClient';
import {forgetRecent} from '../core/asking/askRecently';
import {askForElections} from './readElections';
import {
  askForVoterStatuses,
  askWhetherVoted,
  couldNotCheck,
  holdCastBallot,
  holdSentBallot,
  useVoterRecords,
} from './voterStatuses';

test('elections beyond one page are read too', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [first] = server.world.elections;
  server.world.elections = Array.from({length: 103}, (_, index) => ({...first!, id: `e${index}`}));
  expect((await askForElections()).map(({id}) => id)).toEqual(server.world.elections.map(({id}) => id));
  expect(server.requestsTo('/api/elections')).toHaveLength(3);
});

test('how a member stands is known election by election, for her alone, and no lost answer takes it away', async () => {
  const server = practice();
  await server.signInAs('amina');
  const elections = await askForElections();
  const idOf = (title: string) => elections.find(election => election.title === title)!.id;
  const [voted, open, coast] = ['Branch officials 2026', 'Policy council', 'Coast women’s league'].map(idOf);
  const {result} = renderHook(useVoterRecords);
  const standings = () => [voted, open, coast].map(id => result.current[id!]?.standing);
  const askAgain = async () => {
    forgetRecent();
    server.world.requests = [];
    await act(async () => void (await askForVoterStatuses(elections)));
    return server.world.requests.length;
  };
  server.trouble('503', {path: `/api/voting/${open}`});
  expect(await askAgain()).toBe(11);
  expect(standings()).toEqual(['voted', 'unknown', 'notOnRoll']);

  // Nothing can change any more where voting is over.
  expect(await askAgain()).toBe(5);
  expect(standings()).toEqual(['voted', 'notVoted', 'notOnRoll']);
  expect(couldNotCheck(result.current[open!])).toBe(false);

  server.trouble('503', {times: 99});
  await askAgain();
  expect(standings()).toEqual(['voted', 'notVoted', 'notOnRoll']);
  expect(couldNotCheck(result.current[open!])).toBe(true);

  server.endTrouble();
  await server.signInAs('brian');
  await waitFor(() => expect(result.current).toEqual({}));
});

test('an empty answer keeps nobody from voting, and says nothing of a ballot that was sent', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [open] = (await askForElections()).filter(({status}) => status === 'VOTING_OPEN');
  const {result} = renderHook(useVoterRecords);
  globalThis.fetch = async () => new Response(null, {status: 204});
  await act(() => askForVoterStatuses([open!]));
  expect(result.current[open!.id]).toMatchObject({standing: 'notVoted'});
  expect(couldNotCheck(result.current[open!.id])).toBe(false);
  act(() => holdSentBallot(open!.id));
  await act(async () => expect(await askWhetherVoted(open!.id)).toBeNull());
  expect(result.current[open!.id]?.standing).toBe('unknown');

  globalThis.fetch = async () => Response.json({hasVoted: true});
  await act(async () => void (await askWhetherVoted(open!.id)));
  globalThis.fetch = async () => new Response(null, {status: 204});
  forgetRecent();
  await act(() => askForVoterStatuses([open!]));
  expect(result.current[open!.id]?.standing).toBe('voted');
});

test('codes outweigh any status; without them the one asked last counts', async () => {
  const server = practice();
  await server.signInAs('amina');
  const [election] = (await askForElections()).filter(({status}) => status === 'VOTING_OPEN');
  const {id} = election!;
  const {result} = renderHook(useVoterRecords);
  const asked = () => server.requestsTo(`/api/voting/${id}/status`).length;
  const standing = () => result.current[id]?.standing;
  const getStatus = vi.spyOn(apiClient, 'getVoterStatus').mockResolvedValueOnce({hasVoted: true});
  onTestFinished(() => getStatus.mockRestore());
  await act(() => askForVoterStatuses([election!]));
  expect(standing()).toBe('voted');
  // A refusal to tell is no status.
  server.trouble('403', {path: `/api/voting/${id}/status`});
  await act(() => askWhetherVoted(id));
  expect(standing()).toBe('voted');
  await act(() => askWhetherVoted(id));
  expect(standing()).toBe('notVoted');

  const earlier = askWhetherVoted(id);
  act(() => holdCastBallot(id, {hasVoted: true, positions: [{voted: true, receiptHash: 'A1'}]}));
  await act(() => earlier);
  const before = asked();
  forgetRecent();
  await askForVoterStatuses([election!]);
  expect([standing(), asked()]).toEqual(['voted', before]);
});

test('of hundreds of elections an open one is asked for first, and no crowd of others beside it', () => {
  const ask = vi.spyOn(apiClient, 'getVoterStatus').mockReturnValue(new Promise(() => {}));
  onTestFinished(() => ask.mockRestore());
  const over = Array.from({length: 300}, (_, index) => ({id: `over-${index}`, status: 'ARCHIVED'}));
  void askForVoterStatuses([...over, {id: 'open', status: 'VOTING_OPEN'}]);
  expect(ask.mock.calls[0]).toEqual(['open']);
  expect(ask.mock.calls.length).toBeLessThan(10);
});
