import {withLock} from '../../platform/Locks';
import {copyOf, type QueueEntries, type QueueEntry, type QueueJob} from './QueueJob';
import {readEntries, STORAGE_KEY, writeEntries} from './queueStorage';

export type JobListener = (job: QueueJob) => void;

let entries: QueueEntries = [];
let isLoaded = false;
const listeners = new Set<JobListener>();
const listListeners = new Set<() => void>();

/** Every job on this phone, of every member, in the order in which they were added. */
export const heldEntries = () => entries;

export function addListener(listener: JobListener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
  };
}

/** The same once what is stored has been read, or the phone has failed to give it. */
export const entriesOnceLoaded = () => (isLoaded ? entries : null);

/** Hears each time that the list, or what the phone holds of it, may be another one. */
export function addListListener(listener: () => void) {
  listListeners.add(listener);
  return () => {
    listListeners.delete(listener);
  };
}

function tell(job: QueueJob) {
  const copy = copyOf(job);
  for (const listener of listeners) {
    try {
      listener(copy);
    } catch {
      // One screen's fault keeps nobody else from hearing of it.
    }
  }
}

/**
 * The one way to change the queue. What is stored is read first, under a lock: nothing is written over jobs
 * that couldn't be read or that another window has added. Gives whether the phone now holds the change; with
 * `mustStore` there is no change otherwise.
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
    entries = after;
    return isStored;
  });
  isLoaded = true;
  changed.forEach(tell);
  for (const listener of listListeners) listener();
  return stored;
}

export async function changeEntry(id: string, next: (entry: QueueEntry) => QueueEntry) {
  await changeQueue(held => held.map(entry => (entry.job.id === id ? next(entry) : entry)));
  return entries.find(entry => entry.job.id === id);
}
