import {createStore, del, get, set, update} from 'idb-keyval';
import {mustHavePlace} from '../OneWindow';

/** A text that only this browser can read: the key that opens it can be used here, but never copied out. */
interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  sealed: ArrayBuffer;
}

const store = createStore('quillmere-secure', 'sealed');
const KEY = 'key';
const placeOf = (key: string) => `text:${key}`;

let sealingKey: Promise<CryptoKey> | null = null;

function keyOfThisBrowser(): Promise<CryptoKey> {
  sealingKey ??= readOrMakeKey().catch(error => {
    sealingKey = null;
    throw error;
  });
  return sealingKey;
}

async function readOrMakeKey() {
  const kept = await get<CryptoKey>(KEY, store);
  if (kept) return kept;
  const made = await crypto.subtle.generateKey({name: 'AES-GCM', length: 256}, false, ['encrypt', 'decrypt']);
  // Another window may have stored its key a moment ago. The first one counts for both.
  await update<CryptoKey>(KEY, first => first ?? made, store);
  return (await get<CryptoKey>(KEY, store))!;
}

let latest: Promise<unknown> = Promise.resolve();

/** Long texts take longer to seal: without turns a sign-out could be overwritten by the session before it. */
function inTurn<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = latest.then(work);
  latest = result.catch(() => {});
  return result;
}

/** The phone's store for secrets. */
export const QMSecureStoreModule = {
  getItem: (key: string) =>
    inTurn(async (): Promise<string | null> => {
      const kept = await get<Sealed>(placeOf(key), store);
      if (!kept) return null;
      const {iv, sealed} = kept;
      const text = await crypto.subtle.decrypt({name: 'AES-GCM', iv}, await keyOfThisBrowser(), sealed);
      return new TextDecoder().decode(text);
    }),

  setItem: (key: string, value: string) =>
    inTurn(async () => {
      mustHavePlace();
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const text = new TextEncoder().encode(value);
      const sealed = await crypto.subtle.encrypt({name: 'AES-GCM', iv}, await keyOfThisBrowser(), text);
      await set(placeOf(key), {iv, sealed} satisfies Sealed, store);
    }),

  removeItem: (key: string) =>
    inTurn(async () => {
      mustHavePlace();
      return del(placeOf(key), store);
    }),
};
