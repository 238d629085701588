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
/** What the phone holds, by job id. A full one holds less than this window, or what was before. */
let stored: ReadonlyMap<string, QueueEntry> = new Map();
/** The changes as this window last saw them stored; undefined until then. */
let seen: string | null | undefined;

export const hasBeenRead = () => seen !== undefined;
export const isStored = (jobId: string) => stored.has(jobId);

/**
 * Gives the list as held, which is the same one when no other window has written since; else what is stored, with what
 * this window couldn't store.
 */
export async function readEntries(held: QueueEntries): Promise<QueueEntries> {
  const text = await AsyncStorage.getItem(CHANGES_KEY);
  if (text === seen) return held;
  const read = asJson(text);
  const found: Changes = isRecord(read)
    ? {since: asText(read.since), entries: read.entries as Changes['entries']}
    : {since: '', entries: {}};
  const isSameList = hasBeenRead() && found.since === changes.since;
  const list = isSameList ? stored : byId(wholeList(await AsyncStorage.getItem(STORAGE_KEY)));
  const own = changesTo(held);
  stored = withChanges(list, found.entries);
  changes = found;
  seen = text;
  return [...withChanges(stored, own).values()];
}

const byId = (entries: QueueEntries) => new Map(entries.map(entry => [entry.job.id, entry]));

/** What of a list the phone doesn't hold yet. */
function changesTo(entries: QueueEntries): Changes['entries'] {
  const left = byId(entries);
  return Object.fromEntries([
    ...[...stored.keys()].filter(id => !left.has(id)).map(id => [id, null]),
    ...[...left].filter(([id, entry]) => stored.get(id) !== entry),
  ]);
}

function wholeList(text: string | null): QueueEntries {
  const read = asJson(text);
  const isEntry = (entry: unknown) => isRecord(entry) && isRecord(entry.job) && Boolean(entry.job.id);
  return Array.isArray(read) ? read.filter(isEntry) : [];
}

function withChanges(list: typeof stored, changed: Changes['entries']): typeof stored {
  const next = new Map(list);
  for (const [id, entry] of Object.entries(changed)) {
    if (entry) next.set(id, entry);
    else next.delete(id);
  }
  return next;
}

/** Gives whether the phone now holds this list. */
export async function writeEntries(after: QueueEntries): Promise<boolean> {
  const changed = changesTo(after);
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
  stored = byId(after);
  return true;
}
