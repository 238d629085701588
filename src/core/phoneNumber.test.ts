import {expect, test} from 'vitest';
import {toE164} from './phoneNumber';

test.each([
  ['0712 345-678', '+254712345678'],
  ['(112) 345.678', '+254112345678'],
  ['254 712 345 678', '+254712345678'],
  ['\u202a+254 712\u2011345678\u202c', '+254712345678'],
  ['+44 20 7946 0000', '+442079460000'],
  ['612345678', null],
  ['00254712345678', null],
  ['+1234567890123456', null],
  ['', null],
])('the phone number %j is %s', (typed, number) => expect(toE164(typed)).toBe(number));
