import {createStore, type UseStore} from 'idb-keyval';

const WAIT_MS = 500;
const MOST_WAITS = 12;

/**
 * Opens one of the browser's databases. The storage of some browsers gives no answer at all. Then an operation fails
 * after some seconds, and the next ones sooner, until the storage has answered again. A write that failed in this way
 * may still be done later.
 */
export function openStore(database: string, name: string): UseStore {
  const ask = createStore(database, name);
  let isSilent = false;
  return (mode, callback) =>
    new Promise((resolve, reject) => {
      let waitsLeft = isSilent ? 1 : MOST_WAITS;
      // Many short waits instead of one long one: after a page was asleep or busy, a single timeout could end before
      // the page has seen the answer.
      const patience = setInterval(() => {
        waitsLeft -= 1;
        if (waitsLeft) return;
        clearInterval(patience);
        isSilent = true;
        reject(new DOMException('The phone’s storage does not answer.', 'TimeoutError'));
      }, WAIT_MS);
      const answered = () => {
        clearInterval(patience);
        isSilent = false;
      };
      ask(mode, callback).finally(answered).then(resolve, reject);
    });
}
