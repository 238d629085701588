import {createStore, type UseStore} from 'idb-keyval';

const LOOK_AFTER_MS = 500;
const MOST_LOOKS = 12;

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
      let looks = isSilent ? 1 : MOST_LOOKS;
      // Many short waits instead of one long one: after a page was asleep or busy, a single timeout could end before
      // the page has seen the answer.
      const patience = setInterval(() => {
        looks -= 1;
        if (looks) return;
        clearInterval(patience);
        isSilent = true;
        reject(new DOMException('The phone’s storage does not answer.', 'TimeoutError'));
      }, LOOK_AFTER_MS);
      const answered = () => {
        clearInterval(patience);
        isSilent = false;
      };
      ask(mode, callback).finally(answered).then(resolve, reject);
    });
}
