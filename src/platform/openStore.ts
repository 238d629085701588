import {createStore, type UseStore} from 'idb-keyval';

const LOOK_AFTER_MS = 500;
const MOST_LOOKS = 12;

/**
 * One of the browser's stores. Some browsers' storage gives no answer at all: then what is asked of it fails after some
 * seconds, and sooner until it has answered again. What was to be written may still be, in its turn.
 */
export function openStore(database: string, name: string): UseStore {
  const ask = createStore(database, name);
  let isSilent = false;
  return (mode, callback) =>
    new Promise((resolve, reject) => {
      let looks = isSilent ? 1 : MOST_LOOKS;
      // Not one long wait: a page that was asleep, or busy, would find it over before it has seen the answer.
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
