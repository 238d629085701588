import {expect, test} from 'vitest';
import {qrModulesPath} from './goldPattern';

const squares = (seed: string) => [...qrModulesPath(seed).matchAll(/M(\d+) (\d+)h1v1h-1z/g)];
const columnsOfRow = (seed: string, row: number) =>
  squares(seed)
    .filter(([, , y]) => Number(y) === row)
    .map(([, x]) => Number(x));

// Expected values calculated with integers of any length, which lose no digits.
test.each([
  {seed: 'abc', count: 141, first: [7, 8, 11, 12], last: [7, 8, 10, 13, 14, 15, 18]},
  {seed: '', count: 153, first: [7, 8, 12], last: [8, 10, 16, 17, 19]},
  {seed: 'Ωmega é', count: 143, first: [8, 9, 11], last: [7, 8, 9, 10, 12, 13, 14, 15, 16, 17, 18, 19]},
])('the pattern of "$seed" has $count dark squares', ({seed, count, first, last}) => {
  expect(squares(seed)).toHaveLength(count);
  expect(columnsOfRow(seed, 0)).toEqual(first);
  expect(columnsOfRow(seed, 20)).toEqual(last);
});

test('three finder marks come first, each with a light ring', () => {
  const path = qrModulesPath('abc');
  expect(path).toMatch(
    /^M0 0h7v7h-7z M1 1v5h5v-5z M2 2h3v3h-3z M14 0h7v7h-7z .*M0 14h7v7h-7z .*M7 0h1v1h-1z /,
  );
  expect(path).toBe(path.trim());
});
