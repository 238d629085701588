import {expect, test} from 'vitest';
import type {QueueJob} from '../../core/queue/jobQueue';
import {JOB} from './jobs';
import type {AgentPosting, AgentRecord, StationRace} from './records';
import {
  agentPushTarget,
  formsLeft,
  latestCheckIn,
  nextCheckIn,
  nextStep,
  pickPost,
  postsOf,
} from './workflow';

const posting = (id: string, more: Partial<AgentPosting> = {}): AgentPosting => ({
  id,
  post: 'STATION_MAIN',
  station: {code: id, name: id, centreName: '', registeredVoters: 500, lat: null, lng: null},
  area: {name: 'Kangemi'},
  confirmedAt: '2026-12-01T08:00:00.000Z',
  lastCheckIn: null,
  ...more,
});

const election = (id: string, status: string, postings: AgentPosting[]) => ({
  election: {id, name: id, status, smsShortCode: ''},
  postings,
  racesAtStation: [],
});

test('live elections come first, and within each election the postings to a station', () => {
  const me: AgentRecord = {
    agent: null,
    elections: [
      election('over', 'OVER', [posting('a')]),
      election('ready', 'READY', [posting('b')]),
      election('live', 'LIVE', [posting('c', {station: null}), posting('d')]),
    ],
  };
  expect(postsOf(me).map(post => post.posting.id)).toEqual(['d', 'c', 'b', 'a']);
  expect(pickPost(me, 'b')?.electionId).toBe('ready');
  expect(pickPost(me, 'taken back')?.posting.id).toBe('d');
  expect(pickPost(null, 'b')).toBeNull();
});

test.each([
  ['stays the same when another election goes live', 'READY', 'LIVE', null, 'hers'],
  ['changes to the live election if she has only looked at it', 'READY', 'LIVE', 'other READY', 'other'],
  ['changes to the next election once its own is over', 'OVER', 'READY', null, 'other'],
  ['stays the same while no other election follows', 'OVER', 'OVER', null, 'hers'],
  ['stays the same if she chose it after its election', 'OVER', 'LIVE', 'other LIVE', 'hers'],
])('the posting that an agent reports for %s', (_, hers, other, firstWhenChosen, picked) => {
  const me: AgentRecord = {
    agent: null,
    elections: [election('1', other, [posting('other')]), election('2', hers, [posting('hers')])],
  };
  expect(pickPost(me, 'hers', firstWhenChosen)?.posting.id).toBe(picked);
});

test.each([
  ['accept', {posting: posting('a', {confirmedAt: null}), trainingScore: 90}],
  ['training', {trainingScore: null}],
  ['turnout', {trainingScore: null, lastCheckIn: 'OPENED'}],
  ['checkin', {trainingScore: 0}],
  ['checkin', {lastCheckIn: 'ARRIVED'}],
  ['turnout', {lastCheckIn: 'OPENED'}],
  ['forms', {lastCheckIn: 'CLOSED', formsLeft: 1}],
  ['checkin', {lastCheckIn: 'CLOSED'}],
  ['checkin', {lastCheckIn: 'CLOSED', formsLeft: 1, posting: posting('a', {station: null})}],
  ['done', {lastCheckIn: 'LEFT'}],
])('the next step is "%s" for %j', (step, state) => {
  const usual = {posting: posting('a'), trainingScore: 90, lastCheckIn: null, formsLeft: 0};
  expect(nextStep({...usual, ...state})).toBe(step);
});

test('the latest check-in is the one made last, whether the server or the phone has it', () => {
  const job = (kind: string, at: string, rejected = false) =>
    ({kind: JOB.checkIn, rejected, fields: {postingId: 'a', kind, at}}) as unknown as QueueJob;
  const known = posting('a', {lastCheckIn: {kind: 'OPENED', at: '2026-12-23T06:00:00Z'}});
  // The server may write its times without milliseconds, or in another time zone.
  expect(latestCheckIn(known, [job('CLOSED', '2026-12-23T06:00:00.500Z')])?.kind).toBe('CLOSED');
  expect(latestCheckIn(known, [job('ARRIVED', '2026-12-23T08:59:00.000+03:00')])?.kind).toBe('OPENED');
  expect(latestCheckIn(known, [job('CLOSED', '2026-12-23T17:00:00.000Z', true)])?.kind).toBe('OPENED');
  expect([null, 'CLOSED', 'LEFT'].map(nextCheckIn)).toEqual(['ARRIVED', 'LEFT', null]);
});

test('a form sent in one election still has to be sent in another at the same station', () => {
  const races = ['rehearsal', 'election'].map(electionId => ({electionId, race: 'MNA', stationCode: 'a'}));
  const sent = {kind: JOB.form, meta: {electionId: 'rehearsal', race: 'MNA', areaCode: 'a'}};
  expect(formsLeft(races as StationRace[], [sent as unknown as QueueJob], null)).toBe(1);
});

test('a form whose new photo has arrived counts as sent, also when the record still names an earlier photo’s form', () => {
  const race = {electionId: 'e', race: 'MNA', stationCode: 'a', formId: 'first', formStatus: 'REJECTED'};
  const sent = (id: string) => ({
    kind: JOB.form,
    status: 'received',
    lastAttemptAt: new Date(1).toISOString(),
    meta: {electionId: 'e', race: 'MNA', areaCode: 'a', formIdBefore: null},
    response: {id, status: 'READING'},
  });
  const jobs = [sent('second'), sent('first')] as unknown as QueueJob[];
  expect(formsLeft([race as StationRace], jobs, 2)).toBe(0);
});

test('push messages for agents open their page, and others are ignored', () => {
  expect(agentPushTarget({screen: 'mon.assignment'})).toEqual({screen: 'AgentPost'});
  expect(agentPushTarget({screen: 'mon.incident', incidentId: '7'})?.params).toEqual({incidentId: '7'});
  expect(agentPushTarget({screen: 'mon.incident'})).toBeNull();
});
