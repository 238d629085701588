import {expect, test} from 'vitest';
import {passwordStrength} from './passwordStrength';

test.each([
  ['', 0],
  ['kibereng', 2],
  ['Kiberen!', 4],
  ['Kiberen-', 3],
  ['K1b', 3],
])('the password "%s" has a strength of %s out of 4', (password, strength) =>
  expect(passwordStrength(password)).toBe(strength),
);
