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

/** Keys that plain storage no longer has, so that it needn't be asked again. */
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

/** Reads a value. One that an older version left in plain storage is moved to secure storage. */
export const secureGetItem = (key: string): Promise<string | null> => read(key).catch(() => null);

/** Returns true only if the value certainly doesn't exist, and false if it just couldn't be read. */
export const isSecureItemMissing = async (key: string): Promise<boolean> =>
  (await secureStore()
    ?.getItem(key)
    .catch(() => '')) === null;

/** The errors of a phone that doesn't respond, or is too full to open its storage. The value is still there. */
const TEMPORARY_ERRORS = ['TimeoutError', 'QuotaExceededError', 'UnknownError'];

/** Rejects only if the phone can't read now. */
async function read(key: string): Promise<string | null> {
  const store = secureStore();
  if (!store) return AsyncStorage.getItem(key);
  let value: string | null;
  try {
    value = await store.getItem(key);
  } catch (error) {
    if (TEMPORARY_ERRORS.includes((error as Error).name)) throw error;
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

/** Stores a value securely or not at all: it never goes to plain storage. */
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
 * Reads the state that a store has saved, however long the phone takes. If it counted as empty, the member would be
 * signed out, and the photos that she hasn't sent yet would be deleted.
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
