import {expect, test} from 'vitest';
import {
  approvalMaxOf,
  approvalMinOf,
  type BallotKind,
  ballotKindOf,
  buildCastBody,
  pickSingle,
  raceComplete,
  rankOf,
  toggleApproval,
  toggleRank,
  undoLastRank,
} from './ballotRules';

test.each([
  [undefined, 'single'],
  ['', 'single'],
  ['FPTP', 'single'],
  ['PROPORTIONAL', 'single'],
  ['APPROVAL', 'approval'],
  ['approval', null],
  ['RANKED_CHOICE', 'ranked'],
  ['toString', null],
])('the method %j makes a ballot of the kind %j', (votingMethod, kind) =>
  expect(ballotKindOf({votingMethod})).toBe(kind),
);

test.each([
  [{}, 1, null],
  [{maxSelections: '2'}, 1, 2],
  [{maxSelections: 2.5, minSelections: '0'}, 1, null],
  [{maxSelections: 2, minSelections: 3}, 2, 2],
  [{maxSelections: -1, minSelections: 3}, 3, null],
])('an approval race with %j asks for at least %d and at most %j ticks', (race, min, max) =>
  expect([approvalMinOf(race), approvalMaxOf(race)]).toEqual([min, max]),
);

test('in a race with one choice, a tap on another candidate replaces it, and a second tap on the same one keeps it', () => {
  expect(pickSingle(['amina'], 'brian')).toEqual(['brian']);
  expect(pickSingle(['brian'], 'brian')).toEqual(['brian']);
});

test('a full race refuses another tick and keeps the others, until one is taken back', () => {
  const marks = ['amina', 'brian'];
  expect(toggleApproval(marks, 'chebet', 2)).toEqual({marks, full: true});
  expect(toggleApproval(marks, 'amina', 2)).toEqual({marks: ['brian'], full: false});
  expect(toggleApproval(marks, 'chebet')).toEqual({marks: ['amina', 'brian', 'chebet'], full: false});
  expect(marks).toEqual(['amina', 'brian']);
});

test('removing a candidate from the ranking moves the others up, and adding her again puts her last', () => {
  const withoutBrian = toggleRank(['amina', 'brian', 'chebet'], 'brian');
  expect([rankOf(withoutBrian, 'chebet'), rankOf(withoutBrian, 'brian')]).toEqual([2, null]);
  const again = toggleRank(withoutBrian, 'brian');
  expect(again).toEqual(['amina', 'chebet', 'brian']);
  expect(undoLastRank(again)).toEqual(withoutBrian);
  expect(undoLastRank(undefined)).toEqual([]);
});

test.each<[BallotKind, number, object, boolean]>([
  ['single', 0, {}, false],
  ['single', 1, {seats: 3}, true],
  ['ranked', 0, {}, false],
  ['ranked', 1, {}, true],
  ['approval', 0, {}, false],
  ['approval', 9, {}, true],
  ['approval', 1, {minSelections: 2}, false],
  ['approval', 2, {minSelections: 3, candidates: ['x', 'y']}, true],
  ['approval', 0, {minSelections: 3, candidates: []}, false],
  ['approval', 3, {maxSelections: 2}, false],
])('a %s race with %d marks and the limits %j is complete: %s', (kind, count, race, complete) =>
  expect(raceComplete(kind, race, Array(count).fill('x'))).toBe(complete),
);

test('the ballot that is sent contains only marked races, and each candidate once', () => {
  const races = [{id: 'chair'}, {id: 'treasurer'}, {id: 'secretary'}];
  const marks = {secretary: ['c', 'd', 'c'], chair: ['a'], treasurer: []};
  expect(buildCastBody('single', races, marks)).toEqual({
    votes: [
      {positionId: 'chair', candidateId: 'a'},
      {positionId: 'secretary', candidateId: 'c'},
    ],
  });
  expect(buildCastBody('approval', races, marks)).toMatchObject({
    approvalVotes: [{positionId: 'chair'}, {positionId: 'secretary', approvedCandidateIds: ['c', 'd']}],
  });
  const rankings = [
    {candidateId: 'c', rank: 1},
    {candidateId: 'd', rank: 2},
  ];
  expect(buildCastBody('ranked', races, marks)).toMatchObject({
    rcvVotes: [{positionId: 'chair'}, {positionId: 'secretary', rankings}],
  });
  expect(buildCastBody('ranked', races, {})).toEqual({rcvVotes: []});
});
