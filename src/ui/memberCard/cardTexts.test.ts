import {expect, test} from 'vitest';
import {formatSince, groupCardNumber} from './cardTexts';

test.each([
  ['ab 12-34-56', 'AB 1234 56'],
  ['12345', '1234 5'],
  ['ABCDEFG', 'ABCDEFG'],
  ['12AB34', '12AB 34'],
  ['', ''],
])('the number "%s" is shown as "%s"', (raw, shown) => {
  expect(groupCardNumber(raw)).toBe(shown);
});

test.each([
  ['2019-07-15T12:00:00Z', '07/19'],
  [new Date(2005, 2, 1).getTime(), '03/05'],
  ['soon', null],
  ['', null],
  [0, null],
  [null, null],
])('a member since %s reads %s', (joined, shown) => {
  expect(formatSince(joined)).toBe(shown);
});
