import {expect, test} from 'vitest';
import {fmtKenyanDayTime, fmtKenyanFromTo, fmtKenyanTime} from './dates';

test('what happens in Kenya is told by its clock', () => {
  expect([fmtKenyanTime('2026-12-22T21:30:00Z'), fmtKenyanTime(null), fmtKenyanTime('soon')]).toEqual([
    '00:30',
    '',
    '',
  ]);
  expect(fmtKenyanDayTime('2026-12-22T21:30:00Z')).toBe('Wed 23 Dec, 00:30');
});

test.each([
  ['2026-12-23T06:00:00Z', 'Wed 23 Dec, 07:05 – 09:00'],
  ['2026-12-24T03:00:00Z', 'Wed 23 Dec, 07:05 – 06:00'],
  ['2026-12-25T14:00:00Z', 'Wed 23 Dec, 07:05 – Fri 25 Dec, 17:00'],
  [null, 'Wed 23 Dec, 07:05'],
])('what begins on Wednesday at 07:05 and ends at %s is "%s"', (end, words) => {
  expect(fmtKenyanFromTo('2026-12-23T04:05:00Z', end)).toBe(words);
});
