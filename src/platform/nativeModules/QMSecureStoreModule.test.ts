import {createStore, get} from 'idb-keyval';
import {expect, test, vi} from 'vitest';
import {fromBase64, toBase64} from '../base64';
import {QMSecureStoreModule as secrets} from './QMSecureStoreModule';

const storedTexts = createStore('quillmere-secure', 'sealed');

test('a stored text is encrypted with a key that can’t be exported', async () => {
  await secrets.setItem('session', 'Amina’s token');
  expect(await secrets.getItem('session')).toBe('Amina’s token');
  const {sealed} = (await get<{sealed: ArrayBuffer}>('text:session', storedTexts))!;
  expect(new TextDecoder().decode(sealed)).not.toContain('token');
  const key = await get<CryptoKey>('key', storedTexts);
  await expect(crypto.subtle.exportKey('raw', key!)).rejects.toThrow();
});

test('the last write counts, even if the one before it takes longer', async () => {
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.setItem('session', 'short');
  expect(await secrets.getItem('session')).toBe('short');
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.removeItem('session');
  expect(await secrets.getItem('session')).toBeNull();
});

test('on a full phone, a renewed session can be read, and the next one replaces it once there is room', async () => {
  await secrets.setItem('session', 'first');
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await secrets.setItem('session', 'renewed');
  expect(await secrets.getItem('session')).toBe('renewed');
  const kept = localStorage.getItem('text:session')!;
  // Earlier versions must still be able to read this.
  expect(kept.split(' ').map(fromBase64)).toHaveLength(3);

  vi.restoreAllMocks();
  await secrets.setItem('session', 'last');
  // If a browser is killed, `localStorage` may contain again what was removed just before.
  localStorage.setItem('text:session', kept);
  expect(await secrets.getItem('session')).toBe('last');
});

test('a removed session can’t be read any more, even if the phone can’t delete it', async () => {
  await secrets.setItem('session', 'Amina’s');
  vi.spyOn(IDBObjectStore.prototype, 'delete').mockImplementation(() => {
    throw new DOMException('Failed', 'UnknownError');
  });
  await expect(secrets.removeItem('session')).rejects.toThrow('Failed');
  expect(await secrets.getItem('session')).toBeNull();
});

test('a session is removed even if nothing can be written', async () => {
  await secrets.setItem('session', 'Amina’s');
  vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await secrets.removeItem('session');
  expect(await secrets.getItem('session')).toBeNull();
});

test('a renewed session isn’t lost if the phone kills the browser right away', async () => {
  await secrets.setItem('session', 'renewed');
  // Browsers write `localStorage` to the phone up to a minute later.
  localStorage.clear();
  expect(await secrets.getItem('session')).toBe('renewed');
});

test('a session that an earlier version kept in localStorage is read, but never replaces a newer one', async () => {
  await secrets.setItem('session', 'earlier');
  const {iv, sealed} = (await get<{iv: Uint8Array<ArrayBuffer>; sealed: ArrayBuffer}>(
    'text:session',
    storedTexts,
  ))!;
  await secrets.removeItem('session');
  const storeAsBefore = () =>
    localStorage.setItem('text:session', `${toBase64(iv.buffer)} ${toBase64(sealed)}`);
  storeAsBefore();
  expect(await secrets.getItem('session')).toBe('earlier');
  await secrets.setItem('session', 'renewed');
  // If a browser is killed, `localStorage` may contain again what was removed just before.
  storeAsBefore();
  expect(await secrets.getItem('session')).toBe('renewed');
});
