import {NativeModules} from 'react-native';
import {expect, test, vi} from 'vitest';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {secureGetItem, secureRemoveItem, secureSetItem, secureStateStorage} from './secureStorage';

const secrets = NativeModules.QMSecureStoreModule;

test('a value that an older version left in plain storage moves to secure storage', async () => {
  await AsyncStorage.setItem('moves', 'token');
  expect(await secureGetItem('moves')).toBe('token');
  expect(await secrets.getItem('moves')).toBe('token');
  expect(await AsyncStorage.getItem('moves')).toBeNull();
});

test('a value that can’t be moved to secure storage stays readable in plain storage', async () => {
  await AsyncStorage.setItem('stays', 'token');
  vi.spyOn(secrets, 'setItem').mockRejectedValue(new Error('full'));
  expect(await secureGetItem('stays')).toBe('token');
  expect(await AsyncStorage.getItem('stays')).toBe('token');
});

test('a secret that can’t be stored securely isn’t stored at all, and no error is thrown', async () => {
  vi.spyOn(secrets, 'setItem').mockRejectedValue(new Error('full'));
  await secureSetItem('lost', 'token');
  expect(await AsyncStorage.getItem('lost')).toBeNull();
  expect(await secureGetItem('lost')).toBeNull();
});

test('a removed secret is gone from secure and plain storage', async () => {
  await secureSetItem('gone', 'token');
  await AsyncStorage.setItem('gone', 'older token');
  await secureRemoveItem('gone');
  expect(await secureGetItem('gone')).toBeNull();
});

test.each(['TimeoutError', 'QuotaExceededError'])(
  'if the phone can’t read now (%s), secureGetItem returns null, and secureStateStorage waits',
  async name => {
    await secureSetItem('late', 'token');
    const notNow = new DOMException('', name);
    vi.spyOn(secrets, 'getItem').mockRejectedValueOnce(notNow).mockRejectedValueOnce(notNow);
    expect(await secureGetItem('late')).toBeNull();
    expect(await secureStateStorage.getItem('late')).toBe('token');
  },
);
