import {expect, test} from 'vitest';
import {nextToTry, remainingWait} from './nextJob';
import type {QueueEntry} from './QueueJob';
import {MAX_WAIT_MS} from './sendJob';

const NOW = Date.parse('2026-09-01T08:00:00Z');
const MINUTE = 60_000;

const entry = (id: string, triedMinutesAgo: number | null, more: Partial<QueueEntry> = {}) =>
  ({
    job: {
      id,
      lastAttemptAt: triedMinutesAgo && new Date(NOW - triedMinutesAgo * MINUTE).toISOString(),
    },
    nextAt: 0,
    ...more,
  }) as QueueEntry;

test.each([
  ['the one tried least recently', 'a', [entry('b', 1), entry('a', 9)]],
  ['one never tried before those that were', 'a', [entry('b', 9), entry('a', null)]],
  ['the one saved first, if none was tried', 'a', [entry('a', null), entry('b', null)]],
  ['the smaller of two that were never tried', 'a', [entry('b', null, {bytes: 8_000_000}), entry('a', null)]],
  ['no job that must still wait', 'a', [entry('b', 9, {nextAt: NOW + MINUTE}), entry('a', 1)]],
  [
    'one whose last try lies in the future, because the clock was set back',
    'a',
    [entry('b', 1), entry('a', -60)],
  ],
])('nextToTry picks %s', (_, expected, entries) => {
  expect(nextToTry(entries, NOW)?.job.id).toBe(expected);
});

test.each([
  ['a minute', MINUTE, MINUTE],
  ['a minute that is over', -MINUTE, 0],
  ['an hour, by a clock that has been set back', 60 * MINUTE, 0],
  ['30 days, by a clock that has been set back', 30 * 24 * 60 * MINUTE, 0],
])('remainingWait is right for a job put off by %s', (_, ahead, wait) => {
  expect(remainingWait(entry('a', 1, {nextAt: NOW + ahead}), NOW)).toBe(wait);
  expect(wait).toBeLessThan(MAX_WAIT_MS);
});
