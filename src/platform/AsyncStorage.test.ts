import {expect, test, vi} from 'vitest';
import {AsyncStorage} from './AsyncStorage';

test('texts are kept under their keys until they are removed', async () => {
  expect(await AsyncStorage.getItem('walk list')).toBeNull();
  await AsyncStorage.setItem('walk list', 'Mtaa wa Pili');
  await AsyncStorage.setItem('empty', '');
  expect(await AsyncStorage.getItem('walk list')).toBe('Mtaa wa Pili');
  expect(await AsyncStorage.getItem('empty')).toBe('');
  expect(await AsyncStorage.getAllKeys()).toEqual(expect.arrayContaining(['empty', 'walk list']));
  await AsyncStorage.removeItem('walk list');
  expect(await AsyncStorage.getItem('walk list')).toBeNull();
});

test('a text whose content the browser has lost counts as missing', async () => {
  await AsyncStorage.setItem('long', 'text');
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementationOnce(() => {
    throw new DOMException('Data lost due to missing file.', 'NotReadableError');
  });
  expect(await AsyncStorage.getItem('long')).toBeNull();
});
