import {configure} from '@testing-library/react';
import {vi} from 'vitest';

// What a test opens first still has to be loaded, and machines are busy.
const timeout = 30_000;
const PAGE_SHOWED = 'The page showed:';

/** Everything that the page says, in its order. */
const pageWords = () =>
  [...document.body.querySelectorAll('*')]
    .map(({ariaLabel, childNodes}) => ariaLabel ?? [...childNodes].map(({nodeValue}) => nodeValue).join(''))
    .filter(Boolean)
    .join('\n');

configure({
  asyncUtilTimeout: timeout,
  // What is announced isn't on the page: it would be found beside the page's own words, or after these have gone.
  defaultIgnore: 'script, style, body > [aria-live] > p',
  // Testing Library would show the first of the page's many boxes, and none of its words.
  getElementError: (message, container) => {
    if (!message) return new Error(container.textContent ?? '');
    return new Error(
      message.includes(PAGE_SHOWED) ? message : `${message}\n\n${PAGE_SHOWED}\n${pageWords()}`,
    );
  },
});

// Vitest's own ways to wait have no such setting, and give up after a second.
const {waitFor, waitUntil} = vi;
vi.waitFor = (holds, options) => waitFor(holds, Object.assign({timeout}, options));
vi.waitUntil = (holds, options) => waitUntil(holds, Object.assign({timeout}, options));

/** Each file of tests begins on a phone that has nothing on it: no stores, no files. */
export async function emptyPhone() {
  localStorage.clear();
  const stores = await indexedDB.databases();
  await Promise.all(stores.map(({name}) => deleteStore(name!)));

  const folder = await navigator.storage.getDirectory();
  const names: string[] = [];
  for await (const name of folder.keys()) names.push(name);
  await Promise.all(names.map(name => folder.removeEntry(name, {recursive: true}).catch(() => {})));
}

const deleteStore = (name: string) =>
  new Promise<void>(resolve => {
    const request = indexedDB.deleteDatabase(name);
    const done = () => resolve();
    request.onsuccess = done;
    request.onerror = done;
    request.onblocked = done;
  });

await emptyPhone();
