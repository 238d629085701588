import {createStore, type UseStore} from 'idb-keyval';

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

/**
 * True if a value is lost for good although its record is still there: browsers keep large values in files of their own,
 * and a power cut or a cleaning app can take one away.
 */
export const isLostForGood = (error: unknown): boolean =>
  error instanceof DOMException && error.name === 'NotReadableError';
