import {AsyncStorage} from '../../platform/AsyncStorage';
import {asJson, asText, isRecord} from '../readers';
import {uuid} from '../uuid';
import type {QueueEntries, QueueEntry} from './QueueJob';

export const STORAGE_KEY = 'quillmere.queue.v1';
/**
 * Writing a list of a thousand jobs takes a phone a moment that the member would notice at each tap. A long
 * list is therefore written now and then, and what has changed since stands here.
 */
const CHANGES_KEY = `${STORAGE_KEY}.changes`;
const MOST_CHANGES = 50;

interface Changes {
  /** Which writing of the whole list they belong to. */
  since: string;
  /** By job id; null for a job that is gone. */
  entries: Record<string, QueueEntry | null>;
}

let changes: Changes = {since: '', entries: {}};
/** The changes as this window last saw them stored; undefined until then. */
let seen: string | null | undefined;

export const hasBeenRead = () => seen !== undefined;

/** Gives what is stored, or the same list when no other window has written since. */
export async function readEntries(held: QueueEntries): Promise<QueueEntries> {
  const text = await AsyncStorage.getItem(CHANGES_KEY);
  if (text === seen) return held;
  const read = asJson(text);
  const stored: Changes = isRecord(read)
    ? {since: asText(read.since), entries: read.entries as Changes['entries']}
    : {since: '', entries: {}};
  const isSameList = hasBeenRead() && stored.since === changes.since;
  const list = isSameList ? held : wholeList(await AsyncStorage.getItem(STORAGE_KEY));
  changes = stored;
  seen = text;
  return withChanges(list, stored.entries);
}

function wholeList(text: string | null): QueueEntries {
  const read = asJson(text);
  const isEntry = (entry: unknown) => isRecord(entry) && isRecord(entry.job) && Boolean(entry.job.id);
  return Array.isArray(read) ? read.filter(isEntry) : [];
}

function withChanges(list: QueueEntries, changed: Changes['entries']): QueueEntries {
  const byId = new Map(list.map(entry => [entry.job.id, entry]));
  for (const [id, entry] of Object.entries(changed)) {
    if (entry) byId.set(id, entry);
    else byId.delete(id);
  }
  return [...byId.values()];
}

/** Gives whether the phone now holds what is new or gone since `before`. */
export async function writeEntries(before: QueueEntries, after: QueueEntries): Promise<boolean> {
  const known = new Set(before);
  const left = new Set(after.map(({job}) => job.id));
  const changed = Object.fromEntries<QueueEntry | null>([
    ...before.filter(({job}) => !left.has(job.id)).map(({job}) => [job.id, null] as const),
    ...after.filter(entry => !known.has(entry)).map(entry => [entry.job.id, entry] as const),
  ]);
  if (!Object.keys(changed).length) return true;

  let next: Changes = {...changes, entries: {...changes.entries, ...changed}};
  const writesList = after.length <= MOST_CHANGES || Object.keys(next.entries).length > MOST_CHANGES;
  if (writesList) next = {since: uuid(), entries: {}};
  const text = JSON.stringify(next);
  try {
    // Both or neither: old changes must not be laid over a new list.
    if (writesList)
      await AsyncStorage.multiSet([
        [STORAGE_KEY, JSON.stringify(after)],
        [CHANGES_KEY, text],
      ]);
    else await AsyncStorage.setItem(CHANGES_KEY, text);
  } catch {
    return false;
  }
  changes = next;
  seen = text;
  return true;
}
