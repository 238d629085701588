import {afterEach, expect, test} from 'vitest';
import {useLangStore} from '.';
import {
  fmtDateTime,
  fmtEnglishDateTime,
  fmtInDigits,
  fmtKenyanDayTime,
  fmtKenyanFromTo,
  fmtKenyanTime,
  fmtMonthInDigits,
  fmtToTheSecond,
} from './dates';

afterEach(() => useLangStore.getState().setLang('en'));

test('a date is written in the member’s language, except by the English formats', () => {
  useLangStore.getState().setLang('sw');
  const moment = new Date(2026, 4, 5, 15, 5, 7);
  expect(fmtDateTime(moment)).toBe('5 Mei, 15:05');
  expect(fmtToTheSecond(moment, {weekday: false})).toBe('5 Mei 2026 · 15:05:07');
  expect(fmtEnglishDateTime(moment, true)).toBe('5 May 2026, 15:05');
  expect([fmtDateTime('soon'), fmtEnglishDateTime('soon')]).toEqual([null, '']);
  useLangStore.getState().setLang('en');
  expect([fmtDateTime(moment), fmtInDigits(moment)]).toEqual(['5 May, 15:05', '05/05/2026, 15:05:07']);
});

test('the Kenyan formats write the time in Kenya', () => {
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
])('an event from Wednesday at 07:05 until %s is written "%s"', (end, words) => {
  expect(fmtKenyanFromTo('2026-12-23T04:05:00Z', end)).toBe(words);
});

test.each([
  ['2019-07-15T12:00:00Z', '07/19'],
  [new Date(2005, 2, 1).getTime(), '03/05'],
  ['soon', null],
  ['', null],
  [0, null],
  [null, null],
])('the month of %s is written %s', (joined, shown) => {
  expect(fmtMonthInDigits(joined)).toBe(shown);
});
