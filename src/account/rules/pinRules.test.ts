import {expect, test} from 'vitest';
import {cleanPin, type WeakPinReason, weakPinReason} from './pinRules';

const context = {dateOfBirth: '1991-04-17T00:00:00.000Z', phone: '+254 712 345 678'};

test.each<[string | null, WeakPinReason | null]>([
  [null, 'format'],
  ['123', 'format'],
  ['26 38', 'format'],
  ['2638514', 'format'],
  ['9999', 'same-digits'],
  ['8901', 'run'],
  ['21098', 'run'],
  ['4545', 'repeat'],
  ['263263', 'repeat'],
  ['696969', 'repeat'],
  ['1122', 'common'],
  ['1123', null],
  ['1991', 'birth-date'],
  ['1704', 'birth-date'],
  ['910417', 'birth-date'],
  ['19918', 'birth-date'],
  ['381991', 'birth-date'],
  ['5678', 'run'],
  ['45678', 'run'],
  ['2638', null],
])('why the PIN %s is weak: %s', (pin, reason) => expect(weakPinReason(pin, context)).toBe(reason));

test('a PIN may not be the last digits of the phone number', () => {
  const phone = '+254712340968';
  expect(weakPinReason('0968', {phone})).toBe('phone');
  expect(weakPinReason('7123', {phone})).toBeNull();
  expect(weakPinReason('1704', {dateOfBirth: '17/04/1991'})).toBeNull();
});

test('a PIN keeps its first six numbers and nothing else', () => {
  expect(cleanPin('0a1 2345678')).toBe('012345');
});
