import {del, keys, set, setMany} from 'idb-keyval';
import {assertActiveWindow} from './OneWindow';
import {openStore, readValue} from './openStore';

const texts = openStore('quillmere-storage', 'texts');

/**
 * Asks the browser to keep the app's data, which a full phone may otherwise delete. Firefox passes the question on to
 * the member, so call this at a moment when she does nothing else.
 */
export const askToKeepStorage = async () => navigator.storage?.persist?.();

/** Plain storage for texts that are no secret. It lasts until the member clears the app's data. */
export const AsyncStorage = {
  getItem: async (key: string): Promise<string | null> => (await readValue<string>(key, texts)) ?? null,
  setItem: async (key: string, value: string): Promise<void> => {
    assertActiveWindow();
    return set(key, value, texts);
  },
  /** Stores all the texts or none. */
  multiSet: async (pairs: [key: string, value: string][]): Promise<void> => {
    assertActiveWindow();
    return setMany(pairs, texts);
  },
  removeItem: async (key: string): Promise<void> => {
    assertActiveWindow();
    return del(key, texts);
  },
  getAllKeys: (): Promise<string[]> => keys<string>(texts),
};
