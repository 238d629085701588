import {expect, test} from 'vitest';
import {isRegisteredWithMrz, serverNextStep, toMrzDate} from './identitySteps';

test.each([
  ['personal_info', 2],
  ['liveness', 5],
  ['biometric_attestation', 8],
  ['review_submit', undefined],
  ['fingerprint', undefined],
  ['', undefined],
])('after "%s" the server expects step %s', (key, next) => {
  expect(serverNextStep(key)).toBe(next);
});

test.each([
  ['1990-05-17', '900517'],
  ['1990-05-17T00:00:00.000Z', '900517'],
  ['900517', '900517'],
  ['17 May 1990', '900517'],
  ['soon', ''],
  ['', ''],
  [null, ''],
])('in a card’s code lines, the date %s is written as "%s"', (date, field) => {
  expect(toMrzDate(date)).toBe(field);
});

test('a member counts as registered with her card only if it was read and her ID number is known', () => {
  const amina = {id: 'amina', mrzVerified: true, nationalId: '243524307'};
  expect(isRegisteredWithMrz(amina)).toBe(true);
  expect(isRegisteredWithMrz({...amina, nationalId: ''})).toBe(false);
  expect(isRegisteredWithMrz({...amina, mrzVerified: false})).toBe(false);
  expect(isRegisteredWithMrz(null)).toBe(false);
});
