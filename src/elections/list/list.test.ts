import {expect, test} from 'vitest';
import {readOutline} from '../outline';
import type {Election} from '../records';
import type {VoterRecord} from '../voterStatuses';
import {actionIn, factsOf} from './facts';
import {electionsToVote, groupElections, search} from './groups';

const day = (number: number) => `2026-03-${String(number).padStart(2, '0')}T08:00:00Z`;
const election = (id: string, status: string, opens?: number, closes?: number): Election => ({
  id,
  status,
  title: `Election ${id}`,
  organization: {name: 'Mbuyu Alliance'},
  type: 'PARTY_PRIMARY',
  timeline: {votingOpens: opens ? day(opens) : undefined, votingCloses: closes ? day(closes) : undefined},
});
const recordWith = (participation: VoterRecord['participation']): VoterRecord => ({
  participation,
  status: null,
});

test('elections in which the member can still vote come first, then the next to open or close; closed ones start with the latest', () => {
  const elections = [
    election('voted', 'VOTING_OPEN', 1, 8),
    election('unchecked', 'VOTING_OPEN', 1, 7),
    election('closes late', 'VOTING_OPEN', 1, 20),
    election('closes soon', 'VOTING_OPEN', 1, 19),
    election('undated', 'PUBLISHED'),
    election('unknown status', 'RUN_OFF', 25),
    election('next', 'REGISTRATION_OPEN', 22),
    election('old', 'CERTIFIED'),
    election('older', 'TALLYING', 2),
    election('last', 'ARCHIVED', 4),
  ];
  const records = {
    voted: recordWith('voted'),
    unchecked: recordWith('unknown'),
    'closes late': recordWith('notVoted'),
    'closes soon': recordWith('notVoted'),
  };
  const groups = groupElections(elections, records);
  const ids = Object.values(groups).map(group => group.map(({id}) => id).join(', '));
  expect(ids).toEqual([
    'closes soon, closes late, unchecked, voted',
    'next, unknown status, undated',
    'last, older, old',
  ]);
  expect(electionsToVote(elections, records)).toHaveLength(2);
});

test.each([
  ['  ', 2],
  ['ELECTION b', 1],
  ['mbuyu', 2],
  ['c', 2],
  ['x', 0],
])('a search for %j finds this many elections: %d', (query, count) =>
  expect(search([election('a', 'DRAFT'), election('b', 'DRAFT')], query)).toHaveLength(count),
);

test.each(["Elders' ", 'council elders'])('a search for %j finds the Elders’ council', query =>
  expect(search([{...election('a', 'DRAFT'), title: 'Elders’ council'}], query)).toHaveLength(1),
);

const outline = {
  totalEligibleVoters: 200,
  uniqueVotersCast: 81,
  turnoutPercentage: 40.5,
  positions: [{id: 'chair', candidates: [{id: 'a'}, {id: 'b'}]}, {id: 'treasurer'}],
};

test.each<[string, Partial<Election>, object, VoterRecord['participation'], number | undefined]>([
  ['hidden from a member who may still vote', {status: 'VOTING_OPEN'}, outline, 'notVoted', undefined],
  ['shown once she has voted', {status: 'VOTING_OPEN'}, outline, 'voted', 40.5],
  ['shown after voting has closed', {status: 'TALLYING'}, outline, 'notOnRoll', 40.5],
  ['at most 100 %', {status: 'TALLYING'}, {...outline, turnoutPercentage: 104}, 'voted', 100],
  ['none if unknown', {status: 'TALLYING'}, {...outline, turnoutPercentage: undefined}, 'voted', undefined],
  ['none without voters', {status: 'TALLYING'}, {...outline, totalEligibleVoters: 0}, 'voted', undefined],
  ['none for a draft', {status: 'DRAFT'}, outline, 'notVoted', undefined],
])('turnout in the list: %s', (_, change, answer, participation, percent) => {
  const facts = factsOf({...election('a', ''), ...change}, readOutline(answer), recordWith(participation));
  expect(facts.turnout?.percent).toBe(percent);
  expect([facts.raceCount, facts.candidateCount, facts.subtitle]).toEqual([
    2,
    2,
    'Mbuyu Alliance · party primary',
  ]);
});

test('for an officer, space is kept free for the turnout while it loads', () => {
  const turnoutOf = (status: string) =>
    factsOf(election('a', status), undefined, recordWith('notVoted'), true).turnout;
  expect([turnoutOf('TALLYING'), turnoutOf('VOTING_OPEN')]).toEqual([{}, null]);
  // Once the figures have come without a turnout, no space is kept.
  const withoutRoll = readOutline({...outline, turnoutPercentage: undefined});
  expect(factsOf(election('a', 'TALLYING'), withoutRoll, recordWith('notVoted'), true).turnout).toBeNull();
});

test.each<[VoterRecord['participation'], string | undefined, string | null]>([
  ['notVoted', 'BASIC', 'vote'],
  ['notVoted', undefined, 'verify'],
  ['notVoted', 'NONE', 'verify'],
  ['voted', 'BASIC', 'receipt'],
  ['unknown', 'BASIC', null],
  ['notOnRoll', 'BASIC', null],
])(
  'a member with the status %s and the verification level %s is offered: %s',
  (participation, verificationLevel, action) => {
    const facts = factsOf(election('a', 'VOTING_OPEN'), undefined, recordWith(participation));
    expect(actionIn(facts, {id: '1', verificationLevel})).toBe(action);
  },
);

test('a recorded ballot is shown with the time and the first code that the server sends', () => {
  const positions = [{voted: true, receiptHash: '1234567890123456789', castAt: '2026-03-05T08:00'}];
  const recorded = (status: VoterRecord['status']) =>
    factsOf(election('a', 'VOTING_OPEN'), undefined, {participation: 'voted', status}).receiptLine;
  expect(recorded({positions})).toMatch(/^Recorded Thu.* · 08:00 · 12345678…456789$/);
  expect(recorded({hasVoted: true})).toBe('Recorded');
});
