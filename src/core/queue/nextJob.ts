import type {QueueEntries, QueueEntry} from './QueueJob';
import {MAX_WAIT_MS} from './sendJob';

/** Returns how long a job must still wait. A wait above the maximum means that the clock was set back: the job is due. */
export function remainingWait({nextAt}: QueueEntry, now: number) {
  const wait = nextAt - now;
  return wait > MAX_WAIT_MS ? 0 : Math.max(0, wait);
}

/**
 * Returns the job whose last try is the longest ago, so that one which keeps failing doesn't hold up the others. Of
 * those never tried, the smallest comes first: a small photo doesn't wait for a large one.
 */
export function nextToTry(entries: QueueEntries, now: number): QueueEntry | null {
  const triedAt = ({job}: QueueEntry) => {
    const at = Date.parse(job.lastAttemptAt ?? '');
    return at <= now ? at : 0;
  };
  return entries
    .filter(entry => remainingWait(entry, now) === 0)
    .reduce<QueueEntry | null>((first, entry) => {
      if (!first) return entry;
      const sooner = triedAt(entry) - triedAt(first) || (entry.bytes ?? 0) - (first.bytes ?? 0);
      return sooner < 0 ? entry : first;
    }, null);
}
