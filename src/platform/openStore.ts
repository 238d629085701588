import {createStore, del, get, type UseStore} from 'idb-keyval';

const WAIT_MS = 500;
const MAX_WAITS = 12;

/**
 * Does the work again if the connection to the storage is lost: iPhones may end Safari's network process while the app
 * is in the background. In most versions, the page's own `indexedDB` then fails until a reload, but that of a new frame
 * works. Errors from there aren't instances of this page's `DOMException`: recognise them by name or text.
 */
async function withLiveStorage<Result>(work: () => Promise<Result>, triesLeft = 3): Promise<Result> {
  const used = indexedDB;
  try {
    return await work();
  } catch (error) {
    const problem = String(error);
    if (!triesLeft || !/Indexed Database server|connection is closing/.test(problem)) throw error;
    if (/server lost/.test(problem) && indexedDB === used) {
      const frame = document.createElement('iframe');
      frame.hidden = true;
      document.body.append(frame);
      Object.defineProperty(window, 'indexedDB', {value: frame.contentWindow!.indexedDB, configurable: true});
    }
    // The page learns a moment later that its open database was closed. Until then, it would use that one again.
    await new Promise(resolve => setTimeout(resolve));
    return withLiveStorage(work, triesLeft - 1);
  }
}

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
      withLiveStorage(() => store(mode, callback))
        .finally(noteAnswer)
        .then(resolve, reject);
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
  const {name, message} = error as Error;
  if (name === 'NotReadableError') return true;
  // Chrome says only this if a part of the file is left, and its older versions if the file is missing. But a phone
  // that is short of memory may read the value later.
  if (message !== 'Failed to read large IndexedDB value') return false;
  const since = unreadableSince.get(key) ?? performance.now();
  unreadableSince.set(key, since);
  return performance.now() - since >= LOST_AFTER_MS;
}
