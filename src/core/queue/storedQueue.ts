import {withLock} from '../../platform/Locks';
import {copyOf, type QueueEntries, type QueueEntry, type QueueJob} from './QueueJob';
import {readEntries, STORAGE_KEY, writeEntries} from './queueStorage';

export type JobListener = (job: QueueJob) => void;

let entries: QueueEntries = [];
let isLoaded = false;
const listeners = new Set<JobListener>();
const listListeners = new Set<() => void>();

/** Every job on this phone, of every member, in the order in which they were added. */
export const allEntries = () => entries;

export function addListener(listener: JobListener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** Like `allEntries`, but null until the stored jobs have been read, or the phone has failed to read them. */
export const entriesOnceLoaded = () => (isLoaded ? entries : null);

/** Calls the listener each time that the list, or the stored part of it, may have changed. */
export function addListListener(listener: () => void) {
  listListeners.add(listener);
  return () => {
    listListeners.delete(listener);
  };
}

function notify(job: QueueJob) {
  const copy = copyOf(job);
  for (const listener of listeners) {
    try {
      listener(copy);
    } catch {
      // An error in one listener must not keep the change from the others.
    }
  }
}

/**
 * The only way to change the queue. The stored jobs are read first, under a lock, so that jobs which another window has
 * added, or which couldn't be read, are never overwritten. Returns whether the phone has stored the change; with
 * `mustStore`, nothing changes otherwise.
 */
export async function changeQueue(
  next: (entries: QueueEntries) => QueueEntries,
  {mustStore = false} = {},
): Promise<boolean> {
  let changed: QueueJob[] = [];
  const stored = await withLock(STORAGE_KEY, async () => {
    const read = await readEntries(entries).catch(() => null);
    entries = read ?? entries;
    const after = next(entries);
    const isStored = read !== null && (await writeEntries(after));
    if (mustStore && !isStored) return false;
    const before = new Set(entries.map(entry => entry.job));
    changed = after.map(entry => entry.job).filter(job => !before.has(job));
    // With the same array, the pages that show the jobs don't render again.
    if (after.length !== entries.length || after.some((entry, at) => entry !== entries[at])) entries = after;
    return isStored;
  });
  isLoaded = true;
  changed.forEach(notify);
  for (const listener of listListeners) listener();
  return stored;
}

export async function changeEntry(id: string, next: (entry: QueueEntry) => QueueEntry) {
  await changeQueue(held => held.map(entry => (entry.job.id === id ? next(entry) : entry)));
  return entries.find(entry => entry.job.id === id);
}
