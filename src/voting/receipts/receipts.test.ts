import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';
import {forgetRecentAnswers} from '../../core/requests/dedupeRequest';
import type {Election, VoterRecords} from '../../elections';
import {readCastResult} from '../ballot/castReceipt';
import {countedBallotCount, receiptsIn} from './ownReceipts';
import {receiptText, shareReceipt} from './shareReceipt';

const election = (id: string, status: string): Election => ({id, title: id, status});
const voted = (...times: (string | undefined)[]): VoterRecords[string] => ({
  participation: 'voted',
  status: {positions: times.map(castAt => ({voted: true, receiptHash: 'ABCD', castAt}))},
});

test('receipts are sorted newest first, those without a time last, with totals of counted ballots and unchecked elections', () => {
  const elections = [
    election('open', 'VOTING_OPEN'),
    election('counting', 'TALLYING'),
    election('certified', 'CERTIFIED'),
    election('without a time', 'ARCHIVED'),
    election('not checked', 'VOTING_OPEN'),
    election('not hers', 'VOTING_OPEN'),
  ];
  const records: VoterRecords = {
    open: voted('2026-03-05T08:00:00Z'),
    counting: voted(undefined, '2026-03-07T08:00:00Z'),
    certified: voted('2026-03-06T08:00:00Z'),
    'without a time': voted(),
    'not checked': {participation: 'unknown', status: null},
    'not hers': {participation: 'notOnRoll', status: null},
  };
  const {receipts, uncheckedCount} = receiptsIn(elections, records);
  expect(receipts.map(receipt => receipt.election.id)).toEqual([
    'counting',
    'certified',
    'open',
    'without a time',
  ]);
  expect([uncheckedCount, countedBallotCount(receipts)]).toEqual([1, 2]);
});

test.each([
  [{receipts: [{receiptHash: 'A', positionTitle: 'Chair'}, {receiptHash: ''}]}, ['A Chair']],
  [{receiptHash: 'B', castAt: '2026-03-05T08:00:00Z'}, ['B null']],
  [{receipts: [], receiptHash: 'C'}, []],
  [{}, []],
])('the response %j gives the codes %j', (answer, codes) =>
  expect(readCastResult(answer).codes.map(({hash, position}) => `${hash} ${position}`)).toEqual(codes),
);

test('a shared receipt contains the codes and where to check them, but not whom the member voted for', () => {
  const codes = [
    {hash: 'A1B2', position: 'Chair'},
    {hash: 'C3D4', position: null},
  ];
  expect(receiptText({title: 'Party leaders', codes, recorded: '05/03/2026'}).split('\n')).toEqual([
    'Quillmere ballot receipt',
    '',
    'Election: Party leaders',
    'Chair: A1B2',
    'C3D4',
    'Recorded: 05/03/2026',
    '',
    expect.stringMatching(/Check it at \S+\/verify after signing in\.$/),
  ]);
});

test('without a share sheet, the receipt is copied and the member is told so', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  shareReceipt({title: 'Party leaders', codes: [{hash: '7Q2K', position: null}]});
  await screen.findByRole('alertdialog', {name: 'Copied'});
  screen.getByRole('button', {name: 'OK'}).click();
});

test('among many receipts, only those near the screen are rendered', async () => {
  const {signInAs, world} = practice();
  const voted = world.elections.find(({title}) => title === 'Branch officials 2026')!;
  const votes = world.votes.filter(({electionId}) => electionId === voted.id);
  for (let at = 0; at < 60; at += 1) {
    const id = `old-${at}`;
    world.elections.push({...voted, id});
    world.votes.push(...votes.map(vote => ({...vote, electionId: id})));
  }
  await signInAs('amina');
  openScreen('Receipts');
  (await screen.findByRole('heading', {name: /^Earlier/})).scrollIntoView();
  const rows = await screen.findAllByRole('button', {name: /Show receipt codes$/});
  expect(rows.length).toBeLessThan(40);
});

test('a refresh that fails removes no receipt from the page', async () => {
  const server = practice();
  await server.signInAs('amina');
  openScreen('Receipts');
  await says('Elders’ council');
  server.trouble('cut', {path: '/api/elections', times: 99});
  screen.getByRole('button', {name: 'Refresh'}).click();
  await says("Couldn't load your receipts");
  screen.getByText('Elders’ council');
});

test.each([
  ['receipts stay on the page', 'Elders’ council', true],
  ['"No receipts yet" disappears', 'No receipts yet', false],
])('%s while the page asks about an election that has just opened', async (_, words, stay) => {
  const server = practice();
  if (!stay) server.world.votes = [];
  const later = server.world.elections.find(({status}) => status === 'VOTING_OPEN')!;
  later.status = 'REGISTRATION_OPEN';
  await server.signInAs('amina');
  openScreen('Receipts');
  await says(words);
  later.status = 'VOTING_OPEN';
  server.trouble('silent', {path: `/api/voting/${later.id}`});
  forgetRecentAnswers();
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => server.requestsTo(`/api/voting/${later.id}/status`)).toHaveLength(1);
  // Shorter than the status request's timeout. After that timeout, this test would pass in any case.
  await expect.poll(() => screen.queryByText(words) !== null, {timeout: 5000}).toBe(stay);
});

test('the page doesn’t say "No receipts yet" while it still asks about elections that loaded late', async () => {
  const server = practice();
  const voted = server.world.elections.find(({title}) => title === 'Branch officials 2026')!;
  const next: typeof voted = {...voted, status: 'REGISTRATION_OPEN'};
  server.world.elections = [...Array.from({length: 50}, (_, at) => ({...next, id: `next-${at}`})), voted];
  await server.signInAs('amina');
  const {fetch} = globalThis;
  let isLost = true;
  globalThis.fetch = async (input, init) =>
    isLost && String(input).includes('page=2') ? new Response(null, {status: 503}) : fetch(input, init);
  openScreen('Receipts');
  await says("Couldn't load your receipts");
  isLost = false;
  server.trouble('silent', {path: `/api/voting/${voted.id}`});
  forgetRecentAnswers();
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => server.requestsTo(`/api/voting/${voted.id}/status`)).toHaveLength(1);
  await expect.poll(() => screen.queryByText("Couldn't load your receipts")).toBeNull();
  expect(screen.queryByText('No receipts yet')).toBeNull();
});
