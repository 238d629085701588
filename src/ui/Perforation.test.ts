import {expect, test} from 'vitest';
import {holeCentres} from './Perforation';

test.each([
  [{width: 100}, [10, 26, 42, 58, 74, 90]],
  [{width: 44, inset: 14}, [22]],
  [{width: 43, inset: 14}, []],
  [{width: 10, inset: 14}, []],
])('a strip of %o has its holes at %o', ({width, inset}: {width: number; inset?: number}, centres) => {
  expect(holeCentres(width, inset)).toEqual(centres);
});
