import {expect, test} from 'vitest';
import {amountChoices, appealProgress, defaultAmount, fmtKes, shortKes} from './amounts';

test.each([
  [undefined, [100, 200, 500, 1000], 200],
  [[500, 50, 500, 5, 300_000, 20, 1000, 2000, 3000], [20, 50, 500, 1000, 2000], 50],
  [[10, 50, 100], [10, 50, 100], 10],
  [[700], [700], 700],
])('of %j a member can tap %j, and begins with %d', (suggested, choices, first) => {
  expect(amountChoices(suggested)).toEqual(choices);
  expect(defaultAmount(choices)).toBe(first);
});

test.each([
  [9999, '9,999'],
  [10_049, '10K'],
  [10_050, '10.1K'],
  [99_950, '100K'],
  [999_500, '1000K'],
  [1_250_000, '1.3M'],
  [1_250_000_000, '1.3B'],
])('%d shillings are short %s', (amount, text) => expect(shortKes(amount)).toBe(text));

test('amounts in full are grouped, and an appeal past its target is full', () => {
  expect(fmtKes(1_234_567.5)).toBe('KES 1,234,568');
  expect(appealProgress({raisedKes: 1500, targetKes: 1000})).toBe(1);
  expect(appealProgress({raisedKes: 1500, targetKes: 0})).toBeNull();
});
