import {beforeEach, expect, test} from 'vitest';
import {now, syncClock} from './clock';
import {lastUpdatedText} from './requests/LastUpdatedNote';

const HOUR = 3_600_000;
const syncWith = (aheadMs: number) => syncClock(new Date(Date.now() + aheadMs).toUTCString(), Date.now());
beforeEach(() => syncWith(0));

test.each([
  ['a phone whose clock is an hour behind', HOUR, HOUR],
  ['a phone whose clock is years ahead', -50_000 * HOUR, -50_000 * HOUR],
  ['a phone whose clock is right, on a slow connection', 4000, 0],
])('now() is right on %s', (_, serverAhead, corrected) => {
  syncWith(serverAhead);
  expect(Math.abs(now() - Date.now() - corrected)).toBeLessThan(1500);
});

test('a response corrects the clock only if the difference is larger than the time that the response took', () => {
  syncClock(new Date(Date.now() - 40_000).toUTCString(), Date.now() - 40_000);
  expect(Math.abs(now() - Date.now())).toBeLessThan(1500);
  syncClock(new Date(Date.now() + HOUR).toUTCString(), Date.now() - 40_001);
  expect(Math.abs(now() - Date.now() - HOUR)).toBeLessThan(21_500);
  expect(now()).toSatisfy(Number.isInteger);
});

test('a response without a Date header changes nothing', () => {
  syncWith(HOUR);
  syncClock(null, Date.now());
  expect(now() - Date.now()).toBeGreaterThan(HOUR - 1500);
});

test('on a phone whose clock is a day behind, data cached yesterday isn’t shown as today’s', () => {
  syncWith(24 * HOUR);
  expect(lastUpdatedText(now() - 24 * HOUR)).toMatch(/^Last updated \d+ \w+/);
  expect(lastUpdatedText(now())).toMatch(/^Last updated \d\d:\d\d$/);
});
