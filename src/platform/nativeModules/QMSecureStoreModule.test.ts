import {createStore, entries} from 'idb-keyval';
import {expect, test} from 'vitest';
import {QMSecureStoreModule as secrets} from './QMSecureStoreModule';

test('what is stored can be read here and nowhere else', async () => {
  await secrets.setItem('session', 'Amina’s token');
  expect(await secrets.getItem('session')).toBe('Amina’s token');

  const stored = new Map<IDBValidKey, {sealed: ArrayBuffer} | CryptoKey>(
    await entries(createStore('quillmere-secure', 'sealed')),
  );
  const {sealed} = stored.get('text:session') as {sealed: ArrayBuffer};
  expect(new TextDecoder().decode(sealed)).not.toContain('token');
  const key = [...stored.values()].find(value => value instanceof CryptoKey)!;
  await expect(crypto.subtle.exportKey('raw', key)).rejects.toThrow();
});

test('the last word counts, however long the one before it was', async () => {
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.setItem('session', 'short');
  expect(await secrets.getItem('session')).toBe('short');
  secrets.setItem('session', 'x'.repeat(500_000));
  secrets.removeItem('session');
  expect(await secrets.getItem('session')).toBeNull();
});
