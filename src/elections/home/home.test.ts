import {afterEach, expect, test} from 'vitest';
import {useLangStore} from '../../i18n';
import {fmtLongDay} from '../../i18n/dates';
import type {Election} from '../records';
import type {Participation, VoterRecords} from '../voterStatuses';
import {latestWithResults, readLatestResult} from './latestResult';
import {helloTo, memberLine, wardLine} from './memberWords';
import {type MemberState, needsOf} from './needs';
import {comingElections, pickHero} from './pickHero';
import type {HomeLinks} from './useHomeLinks';

afterEach(() => useLangStore.getState().setLang('en'));

const DAY = 86_400_000;
const inDays = (days: number) => new Date(Date.now() + days * DAY).toISOString();

/** Makes elections of lines such as "a OPEN 3 notVoted": id, status, days until it closes or opens, voter status. */
function elections(...lines: string[]) {
  const records: Record<string, VoterRecords[string]> = {};
  const list = lines.map((line): Election => {
    const [id = '', status = '', days, participation] = line.split(' ');
    if (participation)
      records[id] = {participation: participation as Participation, status: {totalPositions: 2}};
    const at = days === undefined || days === '?' ? undefined : inDays(Number(days));
    const isOpen = status === 'OPEN';
    return {
      id,
      title: id,
      status: isOpen ? 'VOTING_OPEN' : status,
      timeline: isOpen || Number(days) < 0 ? {votingCloses: at} : {votingOpens: at},
    };
  });
  return {list, records};
}

test.each([
  ['one still to vote in, though another closes sooner', ['a OPEN 1 voted', 'b OPEN 5 notVoted'], 'b'],
  ['the one that closes first', ['a OPEN 3 notVoted', 'b OPEN ? notVoted', 'c OPEN 2 notVoted'], 'c'],
  ['one where she can vote, not an unchecked one', ['a OPEN 5 notVoted', 'b OPEN 1 unknown'], 'a'],
  ['one where she can vote, not one without an answer yet', ['a OPEN 1', 'b OPEN 5 notVoted'], 'b'],
  ['an unchecked one, not one voted in', ['a OPEN 1 voted', 'b OPEN 2 unknown', 'c OPEN 1 notOnRoll'], 'b'],
  ['one voted in, not one where she isn’t on the roll', ['a OPEN 1 notOnRoll', 'b OPEN 5 voted'], 'b'],
  ['one where she isn’t on the roll, if nothing else is open', ['a PUBLISHED 1', 'b OPEN 5 notOnRoll'], 'b'],
  ['the next to open', ['a PUBLISHED ?', 'b REGISTRATION_OPEN 9', 'c REGISTRATION_CLOSED 4'], 'c'],
  [
    'no election that is drafted or being counted',
    ['a DRAFT 1', 'b VOTING_CLOSED -1', 'c TALLYING -1'],
    undefined,
  ],
])('home begins with %s', (_, lines, id) => {
  const {list, records} = elections(...lines);
  expect(pickHero(list, records)?.id).toBe(id);
});

test('coming elections are sorted by opening date, those without a date last', () => {
  const {list} = elections('a PUBLISHED ?', 'b PUBLISHED 9', 'c REGISTRATION_OPEN 4', 'd OPEN 1');
  expect(comingElections(list).map(({id}) => id)).toEqual(['c', 'b', 'a']);
});

const links = new Proxy({}, {get: (_, link) => (to?: string) => [link, to]}) as HomeLinks;
const nothing: MemberState = {
  elections: [],
  records: {},
  kycStatus: 'VERIFIED',
  unread: null,
  unreadFromDesk: 0,
  organisation: 'Mbuyu Alliance',
  update: null,
};
const update = {
  updateAvailable: true,
  updateRequired: false,
  latestVersionName: '2.4',
} as MemberState['update'];

test('what waits for the member is sorted by urgency', () => {
  const {list, records} = elections(
    'undated OPEN ? notVoted',
    'later OPEN 9 notVoted',
    'sooner OPEN 2 notVoted',
    'done OPEN 1 voted',
    'unchecked OPEN 1 unknown',
    'unanswered OPEN 10',
  );
  const tonight = new Date(new Date().setHours(23, 59, 0, 0)).toISOString();
  list.push({id: 'today', title: 'today', status: 'VOTING_OPEN', timeline: {votingCloses: tonight}});
  records.today = {participation: 'notVoted', status: null};
  records.later!.isUnchecked = true;
  const unread = {messages: {mine: 1}, tickets: {mine: 2}};
  const items = needsOf({...nothing, elections: list, records, kycStatus: 'REJECTED', unread, update}, links);
  expect(items.map(({title}) => title)).toEqual([
    'Vote before 23:59',
    expect.stringMatching(/^Closes /),
    expect.stringMatching(/^Vote by /),
    expect.stringMatching(/^Vote by /),
    expect.stringMatching(/^Closes /),
    'Vote now',
    'Redo your identity check',
    '1 new message',
    'Replies on 2 tickets',
    'Version 2.4 is ready',
  ]);
  expect(items.map(({subtitle}) => subtitle).slice(0, 5)).toEqual([
    'today',
    "unchecked · couldn't be checked",
    'sooner · 2 positions',
    "later · couldn't be checked",
    'unanswered · checking…',
  ]);
});

test.each([
  ['VERIFIED', undefined, undefined],
  ['APPROVED', undefined, undefined],
  ['PENDING', 'Identity in review', 'identityStatus'],
  ['REJECTED', 'Redo your identity check', 'identity'],
  [undefined, 'Verify your identity', 'identity'],
])('a member whose identity is %s reads %j', (kycStatus, title, link) => {
  const [item] = needsOf({...nothing, kycStatus}, links);
  expect(item?.title).toBe(title);
  expect((item?.onPress() as unknown as string[] | undefined)?.[0]).toBe(link);
});

test.each([
  [2, 'From Mbuyu Alliance'],
  [1, null],
])('of 2 new messages, %i came from the organisation: "%s"', (unreadFromDesk, subtitle) => {
  const unread = {messages: {mine: 2}, tickets: {mine: 0}};
  expect(needsOf({...nothing, unread, unreadFromDesk}, links)).toMatchObject([{subtitle}]);
});

test('a required update isn’t listed with the other tasks', () => {
  expect(needsOf({...nothing, update: {...update!, updateRequired: true}}, links)).toEqual([]);
});

test('the latest result is of the election that closed last', () => {
  const {list} = elections('a CERTIFIED -9', 'b ARCHIVED ?', 'c RESULTS_ANNOUNCED -2', 'd TALLYING -1');
  expect(latestWithResults(list)?.id).toBe('c');
});

test('a result shows the first race with candidates, and a missing percentage is calculated from the votes', () => {
  const candidates = [
    {name: 'Neema', voteCount: '20', percentage: null},
    {name: '', voteCount: 60},
    {name: 'Baraka', voteCount: 20, percentage: 19.5},
    {name: 'Achieng'},
  ];
  const positions = [{positionTitle: 'Chair', candidates: []}, {candidates}];
  const result = readLatestResult({id: 'a'}, {positions});
  expect(result).toMatchObject({otherRaceCount: 1, position: {title: null}});
  expect(result?.position.candidates.map(({name, pct}) => [name, pct])).toEqual([
    ['Candidate', 60],
    ['Neema', 20],
    ['Baraka', 19.5],
    ['Achieng', null],
  ]);
  expect(readLatestResult({id: 'a'}, {positions: []})).toBeNull();
});

test.each([
  [11, 59, 'Good morning, Amina'],
  [12, 0, 'Good afternoon, Amina'],
  [17, 0, 'Good evening, Amina'],
])('at %d:%d home says "%s"', (hour, minute, hello) =>
  expect(helloTo({id: '1', fullName: ' Amina  Barasa'}, new Date(2026, 2, 5, hour, minute))).toBe(hello),
);

test('a member’s role and ward are shown in her language', () => {
  const amina = {id: '1', fullName: 'Amina Wekesa Barasa', organizationName: 'Mbuyu', ward: 'Kangemi'};
  expect(memberLine(amina)).toBe('Amina Barasa · Member');
  expect(memberLine({id: '1', memberRole: 'RETURNING_OFFICER'})).toBe('Returning officer');
  expect(memberLine({id: '1'})).toBeUndefined();
  expect([wardLine(amina), wardLine({id: '1', ward: 'Old Ward '})]).toEqual(['Kangemi ward', 'Old Ward']);
  useLangStore.getState().setLang('sw');
  expect(fmtLongDay(new Date(2026, 2, 5))).toBe('Alhamisi 5 Machi');
  expect(wardLine(amina)).toBe('Wadi ya Kangemi');
});
