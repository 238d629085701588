import {createStore, del, get, type UseStore} from 'idb-keyval';

const WAIT_MS = 500;
const MAX_WAITS = 12;

/**
 * Opens one of the browser's databases. The storage of some browsers gives no answer at all. Then an operation fails
 * after some seconds, and the next ones sooner, until the storage has answered again. A write that failed in this way
 * may still be done later.
 */
export function openStore(database: string, name: string): UseStore {
  const store = createStore(database, name);
  let hasTimedOut = false;
  return (mode, callback) =>
    new Promise((resolve, reject) => {
      let waitsLeft = hasTimedOut ? 1 : MAX_WAITS;
      // Many short waits instead of one long one: after a page was asleep or busy, a single timeout could end before
      // the page has seen the answer.
      const timer = setInterval(() => {
        waitsLeft -= 1;
        if (waitsLeft) return;
        clearInterval(timer);
        hasTimedOut = true;
        reject(new DOMException('The phone’s storage does not answer.', 'TimeoutError'));
      }, WAIT_MS);
      const noteAnswer = () => {
        clearInterval(timer);
        hasTimedOut = false;
      };
      store(mode, callback).finally(noteAnswer).then(resolve, reject);
    });
}

/** Long enough for a phone that is short of memory, but an agent should read it before she leaves her polling station. */
const LOST_AFTER_MS = 60_000;
/** When each value couldn't be read for the first time, by its key. */
const unreadableSince = new Map<string, number>();

/**
 * Reads a value. One that is lost for good is deleted and counts as missing: browsers keep large values in files of
 * their own, and a power cut or a cleaning app can take one away.
 */
export async function readValue<Value>(key: string, store: UseStore): Promise<Value | undefined> {
  try {
    const value = await get<Value>(key, store);
    unreadableSince.delete(key);
    return value;
  } catch (error) {
    if (!isLostForGood(key, error)) throw error;
    await del(key, store);
    return undefined;
  }
}

function isLostForGood(key: string, error: unknown) {
  if (!(error instanceof DOMException)) return false;
  if (error.name === 'NotReadableError') return true;
  // Chrome says only this if a part of the file is left, and its older versions if the file is missing. But a phone
  // that is short of memory may read the value later.
  if (error.message !== 'Failed to read large IndexedDB value') return false;
  const since = unreadableSince.get(key) ?? performance.now();
  unreadableSince.set(key, since);
  return performance.now() - since >= LOST_AFTER_MS;
}
