import {createStore, get, set} from 'idb-keyval';
import {afterEach, expect, test, vi} from 'vitest';
import {fromBase64} from '../base64';
import {QMSecureStoreModule as secrets} from './QMSecureStoreModule';

const besideKey = createStore('quillmere-secure', 'sealed');
afterEach(() => vi.restoreAllMocks());

test('what is stored can be read here and nowhere else', async () => {
  await secrets.setItem('session', 'Amina’s token');
  expect(await secrets.getItem('session')).toBe('Amina’s token');
  expect(atob(localStorage.getItem('text:session')!.split(' ')[1]!)).not.toContain('token');
  const key = await get<CryptoKey>('key', besideKey);
  await expect(crypto.subtle.exportKey('raw', key!)).rejects.toThrow();
});

test('the last word counts, however long the one before it was', async () => {
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.setItem('session', 'short');
  expect(await secrets.getItem('session')).toBe('short');
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.removeItem('session');
  expect(await secrets.getItem('session')).toBeNull();
});

test('a full phone keeps a renewed session', async () => {
  await secrets.setItem('session', 'first');
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await secrets.setItem('session', 'renewed');
  expect(await secrets.getItem('session')).toBe('renewed');
});

test('what an earlier version has kept meanwhile takes the place of what was here, once', async () => {
  await secrets.setItem('session', 'signed in anew with the earlier version');
  const [iv, sealed] = localStorage.getItem('text:session')!.split(' ').map(fromBase64);
  await secrets.setItem('session', 'before');
  await vi.waitFor(async () => expect(await get('text:session', besideKey)).toBeUndefined());
  await set('text:session', {iv, sealed: sealed!.buffer}, besideKey);
  expect(await secrets.getItem('session')).toBe('signed in anew with the earlier version');
  await secrets.setItem('session', 'after');
  expect(await secrets.getItem('session')).toBe('after');
});
