import type {QueueEntries, QueueEntry} from './QueueJob';

/** One that has failed so often since the next could have gone lets it pass. */
const MOST_TRIES = 5;

/** The last job of the same sequence before this one that may still arrive. */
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

/** How often the one ahead has been tried, with the job that it waits for itself. */
export function triesAhead(entry: QueueEntry, entries: QueueEntries): number {
  const ahead = entry.job.sequence ? aheadOf(entry, entries) : undefined;
  if (!ahead) return 0;
  const parent = entries.find(({job}) => job.id === ahead.job.after?.jobId);
  return ahead.job.attempts + (parent?.job.attempts ?? 0);
}

export const isItsTurn = (entry: QueueEntry, entries: QueueEntries) =>
  !entry.job.sequence ||
  !aheadOf(entry, entries) ||
  triesAhead(entry, entries) - (entry.triesAhead ?? 0) >= MOST_TRIES;
