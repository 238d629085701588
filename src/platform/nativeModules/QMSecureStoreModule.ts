import {del, get, set, update} from 'idb-keyval';
import {fromBase64, toBase64} from '../base64';
import {assertActiveWindow} from '../OneWindow';
import {openStore} from '../openStore';

/** A text that only this browser can read: the key that decrypts it can't be exported. */
interface Sealed {
  iv: Uint8Array<ArrayBuffer>;
  /** Empty if the text was removed. */
  sealed: ArrayBuffer;
  /** When the text was written. Earlier versions didn't store this. */
  at?: number;
}

/** The key, and the sealed texts. */
const store = openStore('quillmere-secure', 'sealed');
const KEY = 'key';
const storageKeyOf = (key: string) => `text:${key}`;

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
  // Another window may have stored its key a moment ago. The first key counts for both.
  await update<CryptoKey>(KEY, first => first ?? made, store);
  return (await get<CryptoKey>(KEY, store))!;
}

let latest: Promise<unknown> = Promise.resolve();

/** Runs the work in sequence: a long text takes longer to encrypt, and could overwrite a later sign-out. */
function inSequence<Result>(work: () => Promise<Result>): Promise<Result> {
  const result = latest.then(work);
  latest = result.catch(() => {});
  return result;
}

let latestTimestamp = 0;

/** Returns a time that is later with each write, even if the clock was put back. */
function nextTimestamp() {
  latestTimestamp = Math.max(latestTimestamp + 1, Date.now());
  return latestTimestamp;
}

/**
 * Each change goes to `localStorage` first, which has room of its own. Otherwise a full phone would lose a renewed
 * session, and the server no longer accepts the old one. The text stays there only until the store has it: browsers
 * write `localStorage` to the phone up to a minute later, and the phone may kill them before that.
 */
function writeLocal(storageKey: string, {iv, sealed, at}: Required<Sealed>) {
  // Earlier versions decode each part as Base64, which fails for 13 digits but not for 16.
  const parts = [toBase64(iv.buffer), toBase64(sealed), String(at).padStart(16, '0')];
  localStorage.setItem(storageKey, parts.join(' '));
}

function readLocal(storageKey: string): Sealed | undefined {
  const [iv, sealed, at = 0] = localStorage.getItem(storageKey)?.split(' ') ?? [];
  if (iv === undefined || sealed === undefined) return;
  return {iv: fromBase64(iv), sealed: fromBase64(sealed).buffer, at: Number(at)};
}

/** A browser that was killed may bring back what had been removed from `localStorage`, so the later text counts. */
async function read(storageKey: string) {
  const [stored, local] = [await get<Sealed>(storageKey, store), readLocal(storageKey)];
  const kept = stored && (stored.at ?? 0) >= (local?.at ?? 0) ? stored : local;
  latestTimestamp = Math.max(latestTimestamp, kept?.at ?? 0);
  return kept;
}

/** The phone's store for secrets. */
export const QMSecureStoreModule = {
  getItem: (key: string) =>
    inSequence(async (): Promise<string | null> => {
      const kept = await read(storageKeyOf(key));
      if (!kept?.sealed.byteLength) return null;
      const {iv, sealed} = kept;
      const text = await crypto.subtle.decrypt({name: 'AES-GCM', iv}, await keyOfThisBrowser(), sealed);
      return new TextDecoder().decode(text);
    }),

  setItem: (key: string, value: string) =>
    inSequence(async () => {
      assertActiveWindow();
      const iv = crypto.getRandomValues(new Uint8Array(12));
      const text = new TextEncoder().encode(value);
      const sealed = await crypto.subtle.encrypt({name: 'AES-GCM', iv}, await keyOfThisBrowser(), text);
      const storageKey = storageKeyOf(key);
      const kept = {iv, sealed, at: nextTimestamp()};
      writeLocal(storageKey, kept);
      await set(storageKey, kept, store).then(
        () => localStorage.removeItem(storageKey),
        () => {},
      );
    }),

  removeItem: (key: string) =>
    inSequence(async () => {
      assertActiveWindow();
      const storageKey = storageKeyOf(key);
      try {
        writeLocal(storageKey, {iv: new Uint8Array(), sealed: new ArrayBuffer(), at: nextTimestamp()});
      } catch {
        // A full phone can't store the note that the text was removed, but can still delete the text.
      }
      await del(storageKey, store);
      localStorage.removeItem(storageKey);
    }),
};
