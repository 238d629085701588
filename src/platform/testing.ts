import {configure} from '@testing-library/react';
import {afterEach, vi} from 'vitest';

// The first page of a test still has to be loaded, which takes long on a busy machine.
const timeout = 30_000;
const PAGE_SHOWED = 'The page showed:';

/** Returns all texts of the page, in their order. */
const pageText = () =>
  [...document.body.querySelectorAll('*')]
    .map(({ariaLabel, childNodes}) => ariaLabel ?? [...childNodes].map(({nodeValue}) => nodeValue).join(''))
    .filter(Boolean)
    .join('\n');

configure({
  asyncUtilTimeout: timeout,
  // Queries skip what is announced to screen readers: it repeats the page's own words, even after these have gone.
  defaultIgnore: 'script, style, body > [aria-live] > p',
  // By default, this error would show the beginning of the HTML, and none of the words on the page.
  getElementError: (message, container) => {
    if (!message) return new Error(container.textContent ?? '');
    return new Error(message.includes(PAGE_SHOWED) ? message : `${message}\n\n${PAGE_SHOWED}\n${pageText()}`);
  },
});

// Vitest's own functions for waiting have no such setting, and give up after a second.
const {waitFor, waitUntil} = vi;
vi.waitFor = (check, options) => waitFor(check, Object.assign({timeout}, options));
vi.waitUntil = (check, options) => waitUntil(check, Object.assign({timeout}, options));

// This is here and not at the end of each test, so that a failed test can't make the next ones fail, too.
afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

/** Deletes all databases and files, so that each test file starts with an empty phone. */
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
