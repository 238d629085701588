import {AsyncStorage} from '../../platform/AsyncStorage';
import {withLock} from '../../platform/Locks';
import {asJson, isRecord} from '../readers';
import {copyOf, type QueueEntries, type QueueEntry, type QueueJob} from './QueueJob';

export const STORAGE_KEY = 'quillmere.queue.v1';

export type JobListener = (job: QueueJob) => void;

let entries: QueueEntries = [];
/** The stored text as this window last saw it; undefined until it has been read. */
let storedText: string | null | undefined;
const listeners = new Set<JobListener>();

/** Every job on this phone, of every member, in the order in which they were added. */
export const heldEntries = () => entries;
export const hasBeenRead = () => storedText !== undefined;

export function addListener(listener: JobListener) {
  listeners.add(listener);
  return () => {
    listeners.delete(listener);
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
    const canRead = await readStored();
    const after = next(entries);
    const isStored = canRead && (await write(textOf(after)));
    if (mustStore && !isStored) return false;
    const before = new Set(entries.map(entry => entry.job));
    changed = after.map(entry => entry.job).filter(job => !before.has(job));
    entries = after;
    return isStored;
  });
  changed.forEach(tell);
  return stored;
}

export async function changeEntry(id: string, next: (entry: QueueEntry) => QueueEntry) {
  await changeQueue(held => held.map(entry => (entry.job.id === id ? next(entry) : entry)));
  return entries.find(entry => entry.job.id === id);
}

async function readStored(): Promise<boolean> {
  try {
    const text = await AsyncStorage.getItem(STORAGE_KEY);
    // The same text as before says nothing new; what this window holds may be ahead of it.
    if (text !== storedText) entries = readEntries(text);
    storedText = text;
    return true;
  } catch {
    return false;
  }
}

function readEntries(text: string | null): QueueEntries {
  const read = asJson(text);
  const isEntry = (entry: unknown) => isRecord(entry) && isRecord(entry.job) && Boolean(entry.job.id);
  return Array.isArray(read) ? read.filter(isEntry) : [];
}

async function write(text: string): Promise<boolean> {
  if (text === (storedText ?? '[]')) return true;
  try {
    await AsyncStorage.setItem(STORAGE_KEY, text);
    storedText = text;
    return true;
  } catch {
    return false;
  }
}

/** Entries are never changed in place, so each is turned into text once, however often the list is written. */
const texts = new WeakMap<QueueEntry, string>();

function textOf(list: QueueEntries) {
  const parts = list.map(entry => {
    const text = texts.get(entry) ?? JSON.stringify(entry);
    texts.set(entry, text);
    return text;
  });
  return `[${parts.join(',')}]`;
}
