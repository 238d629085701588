import {expect, test} from 'vitest';
import {em} from './theme';

test.each([
  [12.5, 0.12, 1.5],
  [0.12, 12.5, 1.5],
  [10.5, 0.14, 1.47],
  [12.5, 0.07, 0.88],
  [11, 0.06, 0.66],
])('the letter spacing of %f and %f is %f', (a, b, spacing) => {
  expect(em(a, b)).toBe(spacing);
});
