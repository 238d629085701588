import {expect, test} from 'vitest';
import {groupCardNumber} from './cardTexts';

test.each([
  ['ab 12-34-56', 'AB 1234 56'],
  ['12345', '1234 5'],
  ['ABCDEFG', 'ABCDEFG'],
  ['12AB34', '12AB 34'],
  ['', ''],
])('the number "%s" is shown as "%s"', (raw, shown) => {
  expect(groupCardNumber(raw)).toBe(shown);
});
