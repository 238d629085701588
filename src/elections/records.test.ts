import {afterEach, expect, test} from 'vitest';
import {expectRightTypes} from '../core/testing';
import {useLangStore} from '../i18n';
import {fmtDate, fmtTime, validDate} from '../i18n/dates';
import {byBallotNumber} from './candidates/candidates';
import {groupedCode, hasVotedIn, receiptCodesOf, receiptStateOf, shortCode} from './receiptCodes';
import {readCandidate, readElection, readPosition, readVoterStatus} from './records';
import {canManageElection, canSeeLiveTurnout, canUseStationMode} from './roles';
import {statusOf} from './statuses';
import {timeLeft, timelineOf, votingOpensOf, votingWindowOf} from './votingTimes';

afterEach(() => useLangStore.getState().setLang('en'));

test.each([
  ['TALLYING', {label: 'Counting', tone: 'warm', group: 'closed'}],
  ['RUN_OFF', {label: 'run off', tone: 'grey', group: 'upcoming'}],
  [undefined, {label: 'unknown', tone: 'grey', group: 'upcoming'}],
])('how the status %s is shown', (word, info) => expect(statusOf(word)).toEqual(info));

const NOW = Date.parse('2026-03-05T08:00:00Z');
test.each([
  [0, null],
  [30_000, '1m'],
  [59 * 60_000, '59m'],
  [3_600_000 * 3 + 60_000, '3h 1m'],
  [86_400_000 + 300_000, '1d 0h'],
])('%d ms before the end, %s is left', (ms, text) => expect(timeLeft(new Date(NOW + ms), NOW)).toBe(text));

test('both voting times are shown if they are on the same day, otherwise the first one that is known', () => {
  const [opens, closes] = ['2026-03-05T08:00', '2026-03-05T17:05'];
  expect(votingWindowOf(opens, closes)).toBe('Voting 08:00–17:05');
  expect(votingWindowOf(opens, '2026-03-06T17:00')).toMatch(/^Voting opens Thu.*5 Mar · 08:00$/);
  expect(votingWindowOf(null, closes)).toMatch(/^Voting closes .* · 17:05$/);
  expect(votingWindowOf('soon', '')).toBe('Voting date not set yet');
});

test('an election’s dates are read even if they come as JSON text or under older names; broken text gives no dates', () => {
  const timeline = JSON.stringify({votingStart: '2026-03-05', startDate: '2026-03-01'});
  expect(votingOpensOf(timelineOf(readElection({id: 'a', timeline})))).toBe('2026-03-05');
  expect(timelineOf(readElection({id: 'a', timeline: '{votingStart'}))).toEqual({});
});

test.each([
  [
    'an election',
    readElection,
    {
      id: 'e1',
      title: 'Policy council',
      status: 'VOTING_OPEN',
      type: 'PARTY_PRIMARY',
      votingMethod: 'FPTP',
      organization: {name: 'Mbuyu'},
      timeline: {votingOpens: '2026-03-05T08:00', votingCloses: '2026-03-05T17:00'},
      rules: {description: 'Who speaks for us'},
    },
  ],
  ['a race', readPosition, {id: 'chair', title: 'Chair', seats: 2}],
  [
    'a candidate',
    readCandidate,
    {
      id: 'neema',
      status: 'GAZETTED',
      positionId: 'chair',
      position: {id: 'chair'},
      fullName: 'Neema',
      user: {fullName: 'Neema', profilePhotoUrl: '/neema.jpg'},
      party: 'Umoja',
      photoUrl: '/neema.jpg',
      qualifications: {education: []},
      manifesto: 'Water',
    },
  ],
  [
    'a voter status',
    readVoterStatus,
    {
      votedPositions: 1,
      hasVoted: true,
      totalPositions: 2,
      votedAt: '2026-03-05T08:00',
      positions: [
        {positionId: 'chair', title: 'Chair', voted: true, receiptHash: 'a1', castAt: '2026-03-05'},
      ],
    },
  ],
])('whatever the server sends for %s, each field that is read has its declared type', (_, read, whole) =>
  expectRightTypes(read, whole),
);

test('an id or a title that comes as a number becomes text, and a time in milliseconds becomes an ISO time', () => {
  expect(readElection({id: 7, title: 2026, timeline: {votingCloses: NOW}})).toMatchObject({
    id: '7',
    title: '2026',
    timeline: {votingCloses: '2026-03-05T08:00:00.000Z'},
  });
});

test('dates are shown in the member’s language, and a date without a time isn’t moved to the day before or after', () => {
  expect([validDate(0), validDate(''), validDate('soon')]).toEqual([null, null, null]);
  expect(validDate('1991-04-17')!.getDate()).toBe(17);
  expect(fmtDate('1991-04-17', true)).toBe('17 Apr 1991');
  useLangStore.getState().setLang('sw');
  expect(fmtDate('1991-05-17')).toBe('17 Mei');
  expect(fmtTime('2026-03-05T15:05')).toBe('15:05');
});

test.each([
  [null, false],
  [{allVoted: true, totalPositions: 0}, false],
  [{allVoted: true, totalPositions: 2}, true],
  [{votedPositions: 1}, true],
  [{hasVoted: true}, true],
])('the status %j says that the member has voted: %s', (status, voted) =>
  expect(hasVotedIn(status)).toBe(voted),
);

test('only races in which the member has voted have receipt codes, which can be shortened and split into blocks', () => {
  const positions = [
    {positionId: 'chair', voted: true, receiptHash: 'a1b2c3d4e5', castAt: '2026-03-05T08:00:00Z'},
    {positionId: 'treasurer', voted: true},
    {positionId: 'secretary', voted: false, receiptHash: 'ffff'},
  ];
  const [receipt, ...others] = receiptCodesOf({positions});
  expect(others).toEqual([]);
  expect(receipt).toMatchObject({position: 'Position', hash: 'a1b2c3d4e5'});
  expect(groupedCode(receipt!.hash)).toBe('a1b2 c3d4 e5');
  expect(groupedCode('a1b2c3d4')).toBe('a1b2 c3d4');
  expect(shortCode('123456789012345678')).toBe('123456789012345678');
  expect(shortCode('1234567890123456789')).toBe('12345678…456789');
  expect(receiptStateOf('TALLYING')).toMatchObject({chip: 'Counting', isCounted: false});
  expect(receiptStateOf('ARCHIVED')).toMatchObject({chip: 'Counted', isCounted: true});
  expect(receiptStateOf('RUN_OFF')).toMatchObject({chip: 'Recorded', isCounted: false});
});

test('candidates are sorted by ballot number, those without one last', () => {
  const given = [{id: 'x'}, {id: 'b', ballotNumber: '7'}, {id: 'y'}, {id: 'a', candidateNumber: 3}];
  expect(given.toSorted(byBallotNumber).map(({id}) => id)).toEqual(['a', 'b', 'x', 'y']);
});

test.each([
  ['ELECTION_CLERK', false, true, true],
  ['SUPER_ADMIN', true, true, false],
  ['ORG_ADMIN', true, true, true],
  ['org_admin', false, false, false],
  ['MEMBER', false, false, false],
])(
  'the role %s may manage elections: %s, see the turnout: %s, run a polling station: %s',
  (role, manages, sees, station) => {
    const user = {id: '1', role, organizationId: 'mbuyu'};
    expect([canManageElection(role), canSeeLiveTurnout(role), canUseStationMode(user)]).toEqual([
      manages,
      sees,
      station,
    ]);
    expect(canUseStationMode({...user, organizationId: undefined})).toBe(false);
    expect(canUseStationMode({...user, userType: 'PLATFORM_STAFF'})).toBe(false);
  },
);
