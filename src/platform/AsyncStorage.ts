import {createStore, del, get, keys, set, setMany} from 'idb-keyval';
import {mustHavePlace} from './OneWindow';

const texts = createStore('quillmere-storage', 'texts');

let isKeepingAsked = false;

/** A phone short of room deletes what sites have stored, unless they asked to keep it. */
function askToKeep() {
  if (isKeepingAsked) return;
  isKeepingAsked = true;
  navigator.storage?.persist?.().catch(() => {});
}

/** Plain storage for texts that are no secret. It lasts until the member clears the app's data. */
export const AsyncStorage = {
  getItem: async (key: string): Promise<string | null> => (await get<string>(key, texts)) ?? null,
  setItem: async (key: string, value: string): Promise<void> => {
    mustHavePlace();
    askToKeep();
    return set(key, value, texts);
  },
  /** Stores all of them or none. */
  multiSet: async (pairs: [key: string, value: string][]): Promise<void> => {
    mustHavePlace();
    askToKeep();
    return setMany(pairs, texts);
  },
  removeItem: async (key: string): Promise<void> => {
    mustHavePlace();
    return del(key, texts);
  },
  getAllKeys: (): Promise<string[]> => keys<string>(texts),
};
