import {NativeModules} from 'react-native';
import {AsyncStorage} from '../../platform/AsyncStorage';

interface SecureStore {
  getItem(key: string): Promise<string | null>;
  setItem(key: string, value: string): Promise<void>;
  removeItem(key: string): Promise<void>;
}

function secureStore(): SecureStore | null {
  const store = NativeModules.QMSecureStoreModule;
  return store?.getItem && store.setItem && store.removeItem ? store : null;
}

/** Keys that hold nothing in plain storage any more, so that it needn't be asked again. */
const clearedKeys = new Set<string>();

async function clearPlainCopy(key: string) {
  if (clearedKeys.has(key)) return;
  try {
    await AsyncStorage.removeItem(key);
    clearedKeys.add(key);
  } catch {
    // The next read or write of the key tries again.
  }
}

/** Reads a value, and moves one that an older version left in plain storage to where it is safe. */
export const secureGetItem = (key: string): Promise<string | null> => read(key).catch(() => null);

/** Whether there is no such value, and not only none that can be read. */
export const secureIsMissing = async (key: string): Promise<boolean> =>
  (await secureStore()
    ?.getItem(key)
    .catch(() => '')) === null;

/** The phone doesn't answer, or has no room even to open what it has kept, which is still there. */
const NOT_NOW = ['TimeoutError', 'QuotaExceededError', 'UnknownError'];

/** Fails only when the phone can't read now. */
async function read(key: string): Promise<string | null> {
  const store = secureStore();
  if (!store) return AsyncStorage.getItem(key);
  let value: string | null;
  try {
    value = await store.getItem(key);
  } catch (error) {
    if (error instanceof DOMException && NOT_NOW.includes(error.name)) throw error;
    return null;
  }
  if (value != null) {
    await clearPlainCopy(key);
    return value;
  }
  const plain = await AsyncStorage.getItem(key).catch(() => null);
  if (plain == null) {
    clearedKeys.add(key);
    return null;
  }
  try {
    await store.setItem(key, plain);
  } catch {
    return plain;
  }
  await clearPlainCopy(key);
  return plain;
}

/** Keeps a value where it is safe, or nowhere: it never goes to plain storage. */
export async function secureSetItem(key: string, value: string): Promise<void> {
  const store = secureStore();
  if (store) {
    try {
      await store.setItem(key, value);
    } catch {
      return;
    }
  }
  await clearPlainCopy(key);
}

export async function secureRemoveItem(key: string): Promise<void> {
  await secureStore()
    ?.removeItem(key)
    .catch(() => {});
  await AsyncStorage.removeItem(key).catch(() => {});
}

const READ_AGAIN_MS = 3000;

/**
 * What a store has kept counts however late the phone tells it. Taken for empty, its member would be signed out, and
 * the photos deleted that she hasn't sent yet.
 */
async function getStateItem(key: string): Promise<string | null> {
  for (;;) {
    try {
      return await read(key);
    } catch {
      await new Promise(resolve => setTimeout(resolve, READ_AGAIN_MS));
    }
  }
}

export const secureStateStorage = {
  getItem: getStateItem,
  setItem: secureSetItem,
  removeItem: secureRemoveItem,
};
