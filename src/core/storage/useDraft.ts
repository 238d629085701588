import {useCallback, useEffect} from 'react';
import {createStoreUntil} from '../session/createStoreUntil';
import {sessionNumber} from '../session/session';
import {cacheAnswer, cachedAnswer, forgetAnswer} from './cachedAnswers';

/** What the member has entered, by the name given to `useDraft`. */
const useDraftStates = createStoreUntil<Record<string, object | undefined>>('signOut')(() => ({}));

/** What a member has entered on a page, which can also be changed after the page has closed. */
export interface Draft<Value> {
  current: () => Value;
  change: (changes: Partial<Value> | ((current: Value) => Partial<Value>)) => void;
  /** Call this once the server has the entry, or the member has given it up. */
  clear: () => void;
}

/** For a value that can't be stored on the phone as it is. */
interface DraftStorage<Value> {
  /** Returns the part to store, or null for nothing. */
  toStored?: (value: Value) => Partial<Value> | null;
  /** Reads the stored part. */
  fromStored?: (stored: Partial<Value>) => Partial<Value>;
}

const AS_IT_IS = {};

function draftFor<Value extends object>(
  name: string,
  initial: Value,
  {toStored = value => value}: DraftStorage<Value>,
): Draft<Value> {
  const session = sessionNumber();
  const current = () => (useDraftStates.getState()[name] as Value | undefined) ?? initial;
  const save = (value: Value | undefined) => {
    if (session !== sessionNumber()) return;
    useDraftStates.setState({[name]: value});
    const stored = value && toStored(value);
    void (stored ? cacheAnswer(name, stored) : forgetAnswer(name));
  };
  return {
    current,
    change: changes =>
      save({...current(), ...(typeof changes === 'function' ? changes(current()) : changes)}),
    clear: () => save(undefined),
  };
}

/**
 * Holds what the member enters on a page, so that she finds it again when she comes back: a tap on the tab closes the
 * page, and the phone may close the app at any moment. The entry stays until it's cleared or she signs out. `initial`
 * and `storage` must be the same objects at each render.
 */
export function useDraft<Value extends object>(
  name: string,
  initial: Value,
  storage: DraftStorage<Value> = AS_IT_IS,
) {
  const value = useDraftStates(held => held[name] as Value | undefined) ?? initial;
  const openDraft = useCallback(() => draftFor(name, initial, storage), [name, initial, storage]);
  useEffect(() => {
    const restore = async () => {
      const draft = openDraft();
      const stored = (await cachedAnswer(name))?.answer as Partial<Value> | undefined;
      // What the member has entered during the read counts, even if it was sent and cleared already.
      const isTouched = name in useDraftStates.getState();
      if (stored && !isTouched) draft.change(storage.fromStored?.(stored) ?? stored);
    };
    void restore();
  }, [name, initial, storage, openDraft]);
  return {value, openDraft};
}
