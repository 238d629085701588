import type {QueueEntries, QueueEntry} from './QueueJob';

/** Once the next job is ready, the one ahead of it gets this many tries. After that, the next one may pass. */
export const MAX_TRIES = 5;

/** Returns the nearest job ahead of this one in its sequence that may still arrive. */
const aheadOf = ({job, userId}: QueueEntry, entries: QueueEntries) =>
  entries
    .slice(
      0,
      entries.findIndex(({job: {id}}) => id === job.id),
    )
    .findLast(
      other =>
        other.job.sequence === job.sequence &&
        other.userId === userId &&
        !other.job.rejected &&
        other.job.status !== 'received',
    );

/** Returns how often the job ahead has been tried, plus the tries of the job for which that one waits. */
export function triesAhead(entry: QueueEntry, entries: QueueEntries): number {
  const ahead = entry.job.sequence ? aheadOf(entry, entries) : undefined;
  if (!ahead) return 0;
  const parent = entries.find(({job}) => job.id === ahead.job.after?.jobId);
  return ahead.job.attempts + (parent?.job.attempts ?? 0);
}

/**
 * A job may pass one that keeps failing, but only if that one could be sent itself. Otherwise it would also pass the
 * jobs for which that one waits.
 */
export function isItsTurn(entry: QueueEntry, entries: QueueEntries): boolean {
  const ahead = entry.job.sequence ? aheadOf(entry, entries) : undefined;
  if (!ahead) return true;
  const triesSinceReady = triesAhead(entry, entries) - (entry.triesAhead ?? 0);
  return triesSinceReady >= MAX_TRIES && isItsTurn(ahead, entries);
}
