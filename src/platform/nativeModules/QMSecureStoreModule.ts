import {del, get, update} from 'idb-keyval';
import {fromBase64, toBase64} from '../base64';
import {mustHavePlace} from '../OneWindow';
import {openStore} from '../openStore';

/** A text that only this browser can read: the key that opens it can be used here, but never copied out. */
interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  sealed: ArrayBuffer;
}

/**
 * Sealed texts lie in `localStorage`. It has room of its own: on a full phone a renewed session that can't be stored
 * would be lost, and the one before it refused.
 */
const write = (place: string, {iv, sealed}: Sealed) =>
  localStorage.setItem(place, `${toBase64(iv.buffer)} ${toBase64(sealed)}`);

function read(place: string): Sealed | null {
  const [iv, sealed] = (localStorage.getItem(place)?.split(' ') ?? []).map(fromBase64);
  return iv && sealed ? {iv, sealed: sealed.buffer} : null;
}

/** The key, which can't lie anywhere else. */
const store = openStore('quillmere-secure', 'sealed');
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

/**
 * Earlier versions kept the texts beside the key. One that is there now was written after any other: by such a version,
 * which had been brought back for a while.
 */
async function takeFromBesideKey(place: string) {
  const newer = await get<Sealed>(place, store);
  if (!newer) return;
  write(place, newer);
  await del(place, store).catch(() => {});
}

/** The phone's store for secrets. */
export const QMSecureStoreModule = {
  getItem: (key: string) =>
    inTurn(async (): Promise<string | null> => {
      await takeFromBesideKey(placeOf(key));
      const kept = read(placeOf(key));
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
      write(placeOf(key), {iv, sealed});
      void del(placeOf(key), store).catch(() => {});
    }),

  removeItem: (key: string) =>
    inTurn(async () => {
      mustHavePlace();
      localStorage.removeItem(placeOf(key));
      return del(placeOf(key), store);
    }),
};
