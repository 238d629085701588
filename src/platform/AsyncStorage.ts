import {del, get, keys, set, setMany} from 'idb-keyval';
import {mustHavePlace} from './OneWindow';
import {openStore} from './openStore';

const texts = openStore('quillmere-storage', 'texts');

/**
 * A phone short of room deletes what sites have stored, unless they asked to keep it. Some browsers pass the question on
 * to the member, so this is for a moment in which she does nothing else.
 */
export const askToKeepStorage = async () => navigator.storage?.persist?.();

/** Plain storage for texts that are no secret. It lasts until the member clears the app's data. */
export const AsyncStorage = {
  getItem: async (key: string): Promise<string | null> => (await get<string>(key, texts)) ?? null,
  setItem: async (key: string, value: string): Promise<void> => {
    mustHavePlace();
    return set(key, value, texts);
  },
  /** Stores all of them or none. */
  multiSet: async (pairs: [key: string, value: string][]): Promise<void> => {
    mustHavePlace();
    return setMany(pairs, texts);
  },
  removeItem: async (key: string): Promise<void> => {
    mustHavePlace();
    return del(key, texts);
  },
  getAllKeys: (): Promise<string[]> => keys<string>(texts),
};
