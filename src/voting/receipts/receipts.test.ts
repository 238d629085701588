import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';
import type {Election, VoterRecords} from '../../elections';
import {readCastResult} from '../ballot/castReceipt';
import {countedIn, receiptsIn} from './ownReceipts';
import {receiptText, shareReceipt} from './shareReceipt';

const election = (id: string, status: string): Election => ({id, title: id, status});
const voted = (...times: (string | undefined)[]): VoterRecords[string] => ({
  standing: 'voted',
  status: {positions: times.map(castAt => ({voted: true, receiptHash: 'ABCD', castAt}))},
});

test('receipts come newest first, those without a time last, and count once the ballot was counted', () => {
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
    'not checked': {standing: 'unknown', status: null},
    'not hers': {standing: 'notOnRoll', status: null},
  };
  const {receipts, unchecked} = receiptsIn(elections, records);
  expect(receipts.map(receipt => receipt.election.id)).toEqual([
    'counting',
    'certified',
    'open',
    'without a time',
  ]);
  expect([unchecked, countedIn(receipts)]).toEqual([1, 2]);
});

test.each([
  [{receipts: [{receiptHash: 'A', positionTitle: 'Chair'}, {receiptHash: ''}]}, ['A Chair']],
  [{receiptHash: 'B', castAt: '2026-03-05T08:00:00Z'}, ['B null']],
  [{receipts: [], receiptHash: 'C'}, []],
  [{}, []],
])('of the answer %j the codes are %j', (answer, codes) =>
  expect(readCastResult(answer).codes.map(({hash, position}) => `${hash} ${position}`)).toEqual(codes),
);

test('a shared receipt tells the codes and where to check them, and nothing of the choice', () => {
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

test('who has no share sheet reads that her receipt was copied', async () => {
  vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  shareReceipt({title: 'Party leaders', codes: [{hash: '7Q2K', position: null}]});
  await screen.findByRole('alertdialog', {name: 'Copied'});
  screen.getByRole('button', {name: 'OK'}).click();
});

test('a refresh on a broken line takes no receipt away', async () => {
  const server = practice();
  await server.signInAs('amina');
  openScreen('Receipts');
  await says('Branch officials 2026');
  server.trouble('cut', {path: '/api/elections', times: 99});
  screen.getByRole('button', {name: 'Refresh'}).click();
  await says("Couldn't load your receipts");
  screen.getByText('Branch officials 2026');
});
