import {createStore, entries} from 'idb-keyval';
import {expect, test} from 'vitest';
import {QMSecureStoreModule as secrets} from './QMSecureStoreModule';

test('what is stored can be read here and nowhere else', async () => {
  await secrets.setItem('session', 'Amina’s token');
  expect(await secrets.getItem('session')).toBe('Amina’s token');

  const stored = await entries(createStore('quillmere-secure', 'sealed'));
  const bytes = stored.flatMap(([, value]) => (value.sealed ? [new TextDecoder().decode(value.sealed)] : []));
  expect(bytes).toHaveLength(1);
  expect(bytes[0]).not.toContain('token');
  const key = stored.find(([, value]) => value instanceof CryptoKey)?.[1] as CryptoKey;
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
