import {beforeEach, expect, test, vi} from 'vitest';
import {dayLabel, fmtStamp, fmtWhen, timeAgo} from './times';

beforeEach(() => void vi.useFakeTimers({now: new Date(2026, 0, 2, 10, 0)}));

const MINUTE = 60_000;

test.each([
  [new Date(2026, 0, 2, 9, 5), '09:05', '09:05', 'Today'],
  [new Date(2026, 0, 1, 23, 59), 'Yesterday', '1 Jan, 23:59', 'Yesterday'],
  [new Date(2025, 11, 31, 0, 1), '31 Dec 2025', '31 Dec, 00:01', '31 Dec 2025'],
])('%s reads as %s in a list, %s on a message and %s above the day’s messages', (time, when, stamp, day) => {
  expect([fmtWhen(time), fmtStamp(time), dayLabel(time)]).toEqual([when, stamp, day]);
});

test.each([
  [-5, 'just now'],
  [59.9, '59m ago'],
  [60, '1h ago'],
  [23 * 60 + 59, '23h ago'],
  [7 * 24 * 60 - 1, '6d ago'],
  [7 * 24 * 60, '26 Dec'],
])('%d minutes ago is %s', (minutes, words) => {
  expect(timeAgo(Date.now() - minutes * MINUTE)).toBe(words);
});
