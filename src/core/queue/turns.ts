import type {QueueEntries, QueueEntry} from './QueueJob';
import {LONGEST_WAIT_MS} from './sendJob';

/** How long a job still waits. One that seems to wait for longer than any does was put off before the clock was set back. */
export function waitOf({nextAt}: QueueEntry, now: number) {
  const wait = nextAt - now;
  return wait > LONGEST_WAIT_MS ? 0 : Math.max(0, wait);
}

/**
 * The job whose last try is the longest ago, so that one which never gets through holds up nobody. Of those
 * never tried the smallest goes first: a result doesn't wait for a video.
 */
export function nextToTry(entries: QueueEntries, now: number): QueueEntry | null {
  const triedAt = ({job}: QueueEntry) => {
    const at = Date.parse(job.lastAttemptAt ?? '');
    return at <= now ? at : 0;
  };
  return entries
    .filter(entry => waitOf(entry, now) === 0)
    .reduce<QueueEntry | null>((first, entry) => {
      if (!first) return entry;
      const sooner = triedAt(entry) - triedAt(first) || (entry.bytes ?? 0) - (first.bytes ?? 0);
      return sooner < 0 ? entry : first;
    }, null);
}
