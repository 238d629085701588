import {expect, test} from 'vitest';
import {tr} from '../../i18n';
import {clampDay, daysInMonth, newestBirthYear, parseIsoDay, toIsoDay, yearsDown} from './calendarDay';
import {localDate, localFieldWord, localGender, localListFields} from './localWords';

test.each([
  ['2000-02-29', {year: 2000, month: 2, day: 29}],
  ['2000-03-05T08:00:00.000Z', {year: 2000, month: 3, day: 5}],
  ['1900-02-29', null],
  ['2001-02-29', null],
  ['2000-13-01', null],
  ['05/03/2000', null],
  ['', null],
  [undefined, null],
])('the text "%s" is read as the day %o', (text, day) => expect(parseIsoDay(text)).toEqual(day));

test('months have the right number of days, and only possible birth years are offered', () => {
  expect([1900, 2000, 2001, 2024].map(year => daysInMonth(year, 2))).toEqual([28, 29, 28, 29]);
  expect(toIsoDay(clampDay({year: 2001, month: 2, day: 31}))).toBe('2001-02-28');
  expect(yearsDown(2007, 1900)).toHaveLength(108);
  expect(yearsDown(1899, 1900)).toEqual([]);
  expect(newestBirthYear(18, new Date(2026, 11, 31))).toBe(2008);
});

test('the values on a card are shown in the member’s language', () => {
  const sw = (key: string) => ({'auth.month.3': 'Machi', 'auth.gender.female': 'Mwanamke'})[key] ?? key;
  expect(localDate('2000-03-05', 'en', tr)).toBe('5 Mar 2000');
  expect(localDate('2000-03-05', 'sw', sw)).toBe('5 Machi 2000');
  expect(localDate('2000-03-05T08:00', 'sw', sw)).toBe('2000-03-05T08:00');
  expect(localGender('f', sw)).toBe('Mwanamke');
  expect(localGender('PREFER_NOT_TO_SAY', sw)).toBe('Prefer_not_to_say');
  expect(localFieldWord('place_of_birth', tr)).toBe('place of birth');
  expect(localListFields(['id_number', 'date_of_birth', 'gender'], tr)).toBe(
    'your ID number, date of birth and gender',
  );
  expect(localListFields(['id_number'], tr)).toBe('your ID number');
  expect(localListFields([], tr)).toBe('');
});
