import {expect, test} from 'vitest';
import {readTeams, readVolunteerRecord} from './records';
import {hoursText, leadStep, shiftLine, volunteerStep} from './shiftWords';

test.each([
  [0, '0 min'],
  [45, '45 min'],
  [60, '1 h'],
  [135, '2 h 15 min'],
])('%s minutes are %s', (minutes, text) => expect(hoursText(minutes)).toBe(text));

test.each([
  [
    {startsAt: '2026-12-23T10:00Z', endsAt: '2026-12-23T21:30Z', location: 'Hall'},
    'Wed 23 Dec, 13:00 – 00:30 · Hall',
  ],
  [{startsAt: '2026-12-23T10:00Z'}, 'Wed 23 Dec, 13:00'],
  [{startsAt: 'soon', endsAt: '2026-12-23T21:30Z', location: 'Hall'}, 'Any time · Hall'],
])('the shift %j is shown as "%s"', (shift, line) => expect(shiftLine(shift)).toBe(line));

const at = '2026-12-23T10:00:00Z';
test.each([
  [
    {checkOutAt: at, canCheckOut: true, minutes: null},
    {label: 'Done · 0 min', isDone: true},
  ],
  [{canCheckIn: true, canCheckOut: true}, 'checkOut'],
  [{canCheckIn: true}, 'checkIn'],
  [{checkInAt: at}, {label: 'In at 13:00', isDone: false}],
  [{}, {label: 'Check-in opens 2 h before', isDone: false}],
])('for her own shift %j a member is offered %j', (mine, step) =>
  expect(volunteerStep(readVolunteerRecord({shifts: [{shift: {}, ...mine}]}).shifts[0]!)).toEqual(step),
);

test.each([
  [
    {checkInAt: at, checkOutAt: at},
    {label: 'Done', isDone: true},
  ],
  [{checkInAt: at, status: 'NO_SHOW'}, 'checkOut'],
  [{status: 'ASSIGNED'}, 'checkIn'],
  [{status: 'NO_SHOW'}, {label: 'Did not come', isDone: false}],
  [{status: 'DECLINED'}, {label: 'Off', isDone: false}],
])('for %j the lead of a team is offered %j', (given, step) => {
  const [team] = readTeams({teams: [{shifts: [{assignments: [given]}]}]});
  expect(leadStep(team!.shifts[0]!.assignments[0]!)).toEqual(step);
});

test('a member who has left is no longer a volunteer', () => {
  expect(readVolunteerRecord({volunteer: {status: 'LEFT', minutesTotal: 90}}).volunteer).toBeNull();
  expect(readVolunteerRecord({volunteer: {minutesTotal: 90}}).volunteer).toEqual({minutesTotal: 90});
});
