import {configure} from '@testing-library/react';
import {vi} from 'vitest';

// What a test opens first still has to be loaded, and machines are busy.
const timeout = 30_000;
configure({asyncUtilTimeout: timeout});

// Vitest's own ways to wait have no such setting, and give up after a second.
const {waitFor, waitUntil} = vi;
vi.waitFor = (holds, options) => waitFor(holds, Object.assign({timeout}, options));
vi.waitUntil = (holds, options) => waitUntil(holds, Object.assign({timeout}, options));

// With VITE_LATE_MS, what is drawn is measured up to so much later: a list has no rows until then.
const LATE_MS = Number(import.meta.env.VITE_LATE_MS ?? 0);
if (LATE_MS) {
  const {setTimeout: later, ResizeObserver: Measures, IntersectionObserver: Sees} = globalThis;
  const lately = () => new Promise(resolve => later(resolve, Math.random() ** 3 * LATE_MS));
  const inTurn = <Told extends unknown[]>(hear: (...told: Told) => void) => {
    let turn: Promise<unknown> = Promise.resolve();
    return (...told: Told) => {
      turn = turn.then(lately).then(() => hear(...told));
    };
  };
  globalThis.ResizeObserver = class extends Measures {
    constructor(hear: ResizeObserverCallback) {
      super(inTurn(hear));
    }
  };
  globalThis.IntersectionObserver = class extends Sees {
    constructor(hear: IntersectionObserverCallback, options?: IntersectionObserverInit) {
      super(inTurn(hear), options);
    }
  };
}

/** Each file of tests begins on a phone that has nothing on it: no stores, no files. */
export async function emptyPhone() {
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
