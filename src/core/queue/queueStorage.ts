import {AsyncStorage} from '../../platform/AsyncStorage';
import {asJson, asText, isRecord} from '../readers';
import {uuid} from '../uuid';
import type {QueueEntries, QueueEntry} from './QueueJob';

export const STORAGE_KEY = 'quillmere.queue.v1';
/**
 * The key for what has changed since the whole list was last written: writing a thousand jobs at each tap would be
 * noticeably slow.
 */
const CHANGES_KEY = `${STORAGE_KEY}.changes`;
const MAX_CHANGES = 50;

interface Changes {
  /** Identifies the version of the whole list to which these changes apply. */
  since: string;
  /** By job id; null for a deleted job. */
  entries: Record<string, QueueEntry | null>;
}

let changes: Changes = {since: '', entries: {}};
/** The jobs as the phone has them, by id. If it is full, some are missing or older than in this window's memory. */
let stored: ReadonlyMap<string, QueueEntry> = new Map();
/** What was under `CHANGES_KEY` when this window last read or wrote there; undefined before that. */
let lastChangesText: string | null | undefined;

export const hasReadStorage = () => lastChangesText !== undefined;
export const isStored = (jobId: string) => stored.has(jobId);

/**
 * Returns `held` itself if no other window has written since this one last read or wrote. Otherwise returns the stored
 * jobs, with the changes that this window couldn't store.
 */
export async function readEntries(held: QueueEntries): Promise<QueueEntries> {
  const text = await AsyncStorage.getItem(CHANGES_KEY);
  if (text === lastChangesText) return held;
  if (text === null && lastChangesText && (await AsyncStorage.getItem(STORAGE_KEY)) === null) {
    // The browser has deleted the app's data while this window was open. The next write stores all jobs again.
    stored = new Map();
    changes = {since: '', entries: {}};
    lastChangesText = text;
    return held;
  }
  const read = asJson(text);
  const found: Changes = isRecord(read)
    ? {since: asText(read.since), entries: read.entries as Changes['entries']}
    : {since: '', entries: {}};
  const isSameList = hasReadStorage() && found.since === changes.since;
  const list = isSameList ? stored : byId(wholeList(await AsyncStorage.getItem(STORAGE_KEY)));
  // The browser may have deleted only the latest changes. This window still has those that it knew.
  const lost = text === null ? changes.entries : {};
  const unstored = {...lost, ...unstoredChanges(held)};
  stored = withChanges(list, found.entries);
  changes = found;
  lastChangesText = text;
  return [...withChanges(stored, unstored).values()];
}

const byId = (entries: QueueEntries) => new Map(entries.map(entry => [entry.job.id, entry]));

/** Returns what in these entries differs from those on the phone. */
function unstoredChanges(entries: QueueEntries): Changes['entries'] {
  const current = byId(entries);
  return Object.fromEntries([
    ...[...stored.keys()].filter(id => !current.has(id)).map(id => [id, null]),
    ...[...current].filter(([id, entry]) => stored.get(id) !== entry),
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

/** Stores the list, and returns whether that worked. */
export async function writeEntries(after: QueueEntries): Promise<boolean> {
  const changed = unstoredChanges(after);
  if (!Object.keys(changed).length) return true;

  let next: Changes = {...changes, entries: {...changes.entries, ...changed}};
  const writesList = after.length <= MAX_CHANGES || Object.keys(next.entries).length > MAX_CHANGES;
  if (writesList) next = {since: uuid(), entries: {}};
  const text = JSON.stringify(next);
  try {
    // Both together or neither: old changes must not be applied to a new list.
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
  lastChangesText = text;
  stored = byId(after);
  return true;
}
