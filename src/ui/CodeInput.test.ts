import {expect, test} from 'vitest';
import {codeIn} from './CodeInput';

test.each([
  ['12-3', '12', '123'],
  ['Your code is 345678. It is valid for 10 minutes.', '', '345678'],
  // Typed some digits, right or wrong, then pasted the code behind or in front of them.
  ['12123456', '12', '123456'],
  ['12345678', '12', '345678'],
  ['12345612', '12', '123456'],
  ['34567812', '12', '345678'],
  // Selected the digits, then pasted the SMS over them.
  ['Your code is 345678. It is valid for 10 minutes.', '12', '345678'],
  ['1234567', '123456', '123456'],
])('the text %j after the digits %j gives the code %j', (text, before, code) =>
  expect(codeIn(text, before)).toBe(code),
);
