import {expect, test} from 'vitest';
import {doorWithKnocks, groupDoors, lastKnockLine, nextDoor} from './doorRules';
import {attemptBody, newClientRef} from './knocks';
import type {WalkListDoor} from './records';

const door = (id: string, more: Partial<WalkListDoor> = {}): WalkListDoor => ({
  id,
  name: id,
  phone: '',
  wardName: '',
  stationName: '',
  position: Number(id),
  lastOutcome: '',
  lastAttemptAt: '',
  attemptCount: 0,
  ...more,
});
const done = {lastOutcome: 'SPOKE'};

test.each([
  [[door('3'), door('1', done), door('2')], null, '2'],
  [[door('1'), door('2'), door('3', done)], '2', '1'],
  [[door('1', done), door('2')], '2', undefined],
  [[door('1', done)], null, undefined],
])('of %j, the next door after %s is %s', (doors, current, next) =>
  expect(nextDoor(doors, current)?.id).toBe(next),
);

test('doors are grouped by area, in walking order', () => {
  const groups = groupDoors([
    door('2', {stationName: 'Hall'}),
    door('1', {wardName: 'Kangemi', stationName: 'Hall'}),
    door('3'),
    door('4', {wardName: 'Kangemi', stationName: 'Hall'}),
  ]);
  expect(groups.map(({title, doors}) => [title, doors.map(({id}) => id).join()])).toEqual([
    ['Kangemi · Hall', '1,4'],
    ['Hall', '2'],
    ['Area not known', '3'],
  ]);
});

const at = (second: number) => `2026-12-23T09:00:0${second}.000Z`;
test.each([
  [{lastOutcome: 'MOVED', lastAttemptAt: at(1), attemptCount: 3}, 1, {lastOutcome: 'SPOKE', attemptCount: 3}],
  [{lastOutcome: 'MOVED', lastAttemptAt: at(2), attemptCount: 3}, 1, {lastOutcome: 'MOVED'}],
  [{}, 1, {lastOutcome: 'SPOKE', attemptCount: 1}],
])('a door with %j from the server and a knock at second %i shows %j', (known, second, shown) => {
  const knocks = [{doorId: '1', outcome: 'SPOKE', at: at(second)}];
  expect(doorWithKnocks(door('1', known), knocks)).toMatchObject(shown);
});

test.each([
  [{}, 'Not knocked yet'],
  [{lastOutcome: 'NOT_HOME', lastAttemptAt: '2026-03-05T09:00:00Z'}, 'Not home · 5 Mar'],
  [{lastOutcome: 'NOT_HOME', lastAttemptAt: 'yesterday'}, 'Not home'],
])('a door with %j shows "%s"', (known, line) => expect(lastKnockLine(door('1', known))).toBe(line));

test('a knock is sent without empty fields, and with a rough location', () => {
  const when = new Date(at(1));
  const fix = {lat: -1.28634, lng: 36.81712, accuracyM: 5, at: at(1)};
  const knock = {doorId: '1', outcome: 'SPOKE' as const, clientRef: 'cv-1', at: when};
  expect(attemptBody({...knock, note: '  ', answers: {q1: ''}, location: {...fix, lat: Number.NaN}})).toEqual(
    {
      clientRef: 'cv-1',
      doorId: '1',
      outcome: 'SPOKE',
      attemptedAt: at(1),
    },
  );
  expect(attemptBody({...knock, note: 'x'.repeat(600), answers: {q1: 'Yes'}, location: fix})).toMatchObject({
    note: 'x'.repeat(500),
    answers: [{questionId: 'q1', choice: 'Yes'}],
    location: {lat: -1.29, lng: 36.82},
  });
  expect(newClientRef(36, () => 0)).toBe('cv-10-00000000');
});
