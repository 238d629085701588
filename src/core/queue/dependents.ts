import {patchJob, type QueueEntries, type QueueEntry, refuse, waitsForParent} from './QueueJob';
import {triesAhead} from './sequence';

/** Returns the value at a dotted path, such as "file.id". */
export const valueAt = (answer: unknown, path: string): unknown =>
  path
    .split('.')
    .reduce<unknown>(
      (value, name) => (typeof value === 'object' && value ? Reflect.get(value, name) : undefined),
      answer,
    );

/** Returns a copy of a record or list, with a value set at a dotted path. */
function withValueAt<Holder extends object>(holder: Holder, path: string, value: unknown): Holder {
  const [name, ...rest] = path.split('.') as [string, ...string[]];
  const inner: unknown = Reflect.get(holder, name);
  const next = rest.length ? withValueAt(asHolder(inner), rest.join('.'), value) : value;
  return Object.assign(Array.isArray(holder) ? [...holder] : {...holder}, {[name]: next}) as Holder;
}

const asHolder = (value: unknown): object => (typeof value === 'object' && value ? value : {});

/** Gives waiting jobs the values that they need from the responses of others, and refuses jobs that can't get theirs. */
export function settleDependents(entries: QueueEntries): QueueEntries {
  const byId = new Map(entries.map(entry => [entry.job.id, entry]));
  let changed = true;
  // Each refused job refuses those that wait for it, so this repeats until nothing changes.
  while (changed) {
    changed = false;
    for (const [id, entry] of byId) {
      if (!waitsForParent(entry) || entry.job.rejected) continue;
      const settled = settle(entry, byId.get(entry.job.after!.jobId), triesAhead(entry, entries));
      if (settled === entry) continue;
      byId.set(id, settled);
      changed = true;
    }
  }
  return [...byId.values()];
}

function settle(entry: QueueEntry, parent: QueueEntry | undefined, tries: number): QueueEntry {
  const refused = (reason: string) => ({...refuse(entry, reason), afterDone: true});
  if (!parent) return refused('What this belongs to is no longer on this phone. Please send it again.');
  if (parent.job.rejected) return refused(parent.job.error || 'Could not send. Please try again.');
  if (parent.job.status !== 'received') return entry;

  const {idPath, placeholder, fieldPath} = entry.job.after!;
  const value = valueAt(parent.job.response, idPath);
  if (typeof value !== 'number' && (typeof value !== 'string' || !value)) {
    return refused('Could not link this to what it belongs to. Please send it again.');
  }
  const {path, fields} = entry.job;
  const linked = {
    path: placeholder ? path.replaceAll(placeholder, () => encodeURIComponent(value)) : path,
    fields: fieldPath ? withValueAt(fields, fieldPath, value) : fields,
  };
  return {...patchJob(entry, linked), afterDone: true, nextAt: 0, triesAhead: tries};
}
