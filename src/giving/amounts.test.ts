import {expect, test} from 'vitest';
import {amountChoices, appealProgress, defaultAmount} from './amounts';

test.each([
  [undefined, [100, 200, 500, 1000], 200],
  [[500, 50, 500, 5, 300_000, 20, 1000, 2000, 3000], [20, 50, 500, 1000, 2000], 50],
  [[10, 50, 100], [10, 50, 100], 10],
  [[700], [700], 700],
])('for the suggestions %j a member can tap %j, and begins with %d', (suggested, choices, first) => {
  expect(amountChoices(suggested)).toEqual(choices);
  expect(defaultAmount(choices)).toBe(first);
});

test('an appeal that has raised more than its target counts as complete', () => {
  expect(appealProgress({raisedKes: 1500, targetKes: 1000})).toBe(1);
  expect(appealProgress({raisedKes: 1500, targetKes: 0})).toBeNull();
});
