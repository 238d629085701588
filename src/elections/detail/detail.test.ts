import {expect, test} from 'vitest';
import {readBallotPaper} from '../ballotPaper';
import {candidateNameOf, candidateNumberOf, spokenCandidate} from '../candidates/candidates';
import {readFigures} from '../turnout';
import {phasesOf} from './phasesOf';
import {racesOf} from './races';
import {readResults} from './readResults';

const NOW = Date.parse('2026-03-05T12:00:00Z');
const march = (day: number) => `2026-03-${String(day).padStart(2, '0')}T08:00:00Z`;
const phases = (status: string, timeline = {}) =>
  phasesOf({id: 'a', status, timeline}, NOW).map(({name, state}) => `${name}: ${state}`);

test.each([
  ['PUBLISHED', 'next', 'next'],
  ['VOTING_OPEN', 'now', 'next'],
  ['VOTING_CLOSED', 'done', 'now'],
  ['TALLYING', 'done', 'now'],
  ['CERTIFIED', 'done', 'done'],
])('without dates, the status %s makes voting "%s" and the count "%s"', (status, voting, count) =>
  expect(phases(status)).toEqual([`Voting: ${voting}`, `Count and certification: ${count}`]),
);

test('phases other than voting and count follow their dates', () => {
  const timeline = {
    nominationStart: march(1),
    nominationCloses: march(4),
    gazettingDate: march(6),
    campaignOpens: march(5),
    disputePeriodEnds: march(20),
  };
  expect(phases('PUBLISHED', timeline)).toEqual([
    'Nominations: done',
    'Candidates gazetted: next',
    'Campaign: now',
    'Voting: next',
    'Count and certification: next',
    'Appeals window: next',
  ]);
  expect(phases('DISPUTE_PERIOD').at(-1)).toBe('Appeals window: now');
});

test('a phase shows both its dates, or the one that is known', () => {
  const whenOf = (timeline: object) => phasesOf({id: 'a', timeline}, NOW)[0]!.when;
  expect(whenOf({votingOpens: march(5), votingCloses: march(6)})).toMatch(/^Thu.* – Fri.*$/);
  expect(whenOf({votingCloses: march(6)})).toMatch(/^Until Fri/);
  expect(whenOf({votingOpens: march(5), votingCloses: 'soon'})).toMatch(/^From Thu/);
  expect(whenOf({})).toBe('Date not set yet');
});

test('races are in the board’s order, and no approved candidate is left out', () => {
  const positions = [{id: 'chair', title: 'Chair', seats: 2}, {id: 'empty'}, {id: 'treasurer'}];
  const candidates = [
    {id: 'a', status: 'APPROVED', positionId: 'treasurer', ballotNumber: 9},
    {id: 'b', status: 'GAZETTED', position: {id: 'chair'}, ballotNumber: 10},
    {id: 'c', status: 'GAZETTED', positionId: 'chair', ballotNumber: '2'},
    {id: 'd', status: 'WITHDRAWN', positionId: 'chair'},
    {id: 'e', status: 'APPROVED'},
    {id: 'a', status: 'APPROVED', positionId: 'treasurer', ballotNumber: 9},
  ];
  const races = racesOf(readBallotPaper({positions, candidates}));
  expect(races.map(({title, seats}) => `${title} ${seats}`)).toEqual([
    'Chair 2',
    'Candidates 1',
    'Candidates 1',
  ]);
  expect(races.map(race => race.candidates.map(({id}) => id).join())).toEqual(['c,b', 'a', 'e']);
});

test.each([
  [{fullName: 'Neema', ballotNumber: 3, party: 'Umoja'}, '003', 'Neema, Umoja, ballot number 003'],
  [{user: {fullName: 'Baraka'}, candidateNumber: '12'}, '012', 'Baraka, ballot number 012'],
  [{name: 'Zainab', ballotNumber: '', candidateNumber: 4}, null, 'Zainab'],
  [{ballotNumber: 1234}, '1234', 'Unknown, ballot number 1234'],
])('the candidate %j has the number %j', (candidate, number, spoken) => {
  expect(candidateNumberOf(candidate)).toBe(number);
  expect(spokenCandidate(candidate)).toBe(spoken);
  expect(spoken).toContain(candidateNameOf(candidate));
});

test('a candidate’s bar is measured against the leader’s, and the percentage comes from the server', () => {
  const candidates = [
    {name: 'Neema', voteCount: 50, percentage: 33.3, isWinner: true},
    {name: 'Baraka', voteCount: 25},
  ];
  const [race, empty] = readResults({positions: [{candidates}, {candidates: [{voteCount: 0}]}]});
  expect(race).toMatchObject({title: 'Position', candidates: [{share: 1, percentage: 33.3}, {share: 0.5}]});
  expect(race!.candidates[1]!.percentage).toBeNull();
  expect(empty!.candidates[0]!.share).toBe(0);
});

test('turnout figures that the server doesn’t send are null', () => {
  expect(readFigures({totalEligibleVoters: 20, turnoutPercentage: 0})).toEqual({
    eligible: 20,
    voted: null,
    turnoutPercent: 0,
  });
  expect(readFigures({eligible: 20, voted: 5, turnoutPercent: 25}).turnoutPercent).toBe(25);
});
