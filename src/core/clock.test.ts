import {beforeEach, expect, test} from 'vitest';
import {hearTime, now} from './clock';

const HOUR = 3_600_000;
const hear = (aheadMs: number) => hearTime(new Date(Date.now() + aheadMs).toUTCString(), Date.now());
beforeEach(() => hear(0));

test.each([
  ['a phone that is an hour late', HOUR, HOUR],
  ['a phone that is years ahead', -50_000 * HOUR, -50_000 * HOUR],
  ['a phone that is right, on a slow line', 4000, 0],
])('%s', (_, serverAhead, corrected) => {
  hear(serverAhead);
  expect(Math.abs(now() - Date.now() - corrected)).toBeLessThan(1500);
});

test('an answer without a time changes nothing', () => {
  hear(HOUR);
  hearTime(null, Date.now());
  expect(now() - Date.now()).toBeGreaterThan(HOUR - 1500);
});
