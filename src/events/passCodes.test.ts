import {expect, test} from 'vitest';
import {delegateIdOf, normaliseDoorCode, PASS_PREFIX, tokenFromScan} from './passCodes';

/** A 1, then the sixteen bytes of the delegate's id, then zeros. */
const PAYLOAD = 'ARAREhMUFRYXGBkQERITFBUAAAAAAAAAAAAAAAAAAAAAAAAAAAAA';
const pass = PASS_PREFIX + PAYLOAD;

test.each([
  [pass, true],
  [` ${pass}\n`, true],
  [`${pass}_`, true],
  [`${pass}__`, false],
  [pass.slice(0, -1), false],
  [`${pass}=`, false],
  [pass.replace('REh', '+Eh'), false],
  [pass.toLowerCase(), false],
  [PASS_PREFIX + PAYLOAD.replace('AR', 'AA'), false],
  [PASS_PREFIX + PAYLOAD.replace('AR', 'Ah'), false],
  [pass + 'A'.repeat(200), false],
  ['QMSTATION:ABCD2345', false],
  ['', false],
  [null, false],
])('%s is a pass: %s', (value, isPass) => {
  expect(tokenFromScan(value)).toBe(isPass ? value!.trim() : null);
  expect(delegateIdOf(value)).toBe(isPass ? '10111213-1415-1617-1819-101112131415' : null);
});

test.each([
  ['7k3m-9qtx', '7K3M-9QTX'],
  ['7K 3M.9Q-TX', '7K3M-9QTX'],
  ['oil0-abcd', '0110-ABCD'],
  ['7K3M-9QTU', null],
  ['7K3M-9QT', null],
  ['7K3M-9QTXX', null],
  ['', null],
  [undefined, null],
])('the door code %j is read as %j', (typed, code) => expect(normaliseDoorCode(typed)).toBe(code));
