import {useCallback, useEffect} from 'react';
import {createUntil} from '../session/createUntil';
import {sessionNumber} from '../session/session';
import {forgetAnswer, keepAnswer, keptAnswer} from './keptAnswers';

/** By the name of what is written. */
const useHeldStates = createUntil<Record<string, object | undefined>>('signOut')(() => ({}));

/** What a page holds of one member, reachable also after the page has closed. */
export interface Held<Value> {
  now: () => Value;
  change: (changes: Partial<Value> | ((now: Value) => Partial<Value>)) => void;
  /** It has arrived, or she has given it up. */
  clear: () => void;
}

/** For what can't lie on the phone as it stands on the page. */
interface Keeping<Value> {
  /** What is left of it when the phone ends the app, or nothing. */
  left?: (value: Value) => Partial<Value> | null;
  /** Reads what was left. */
  recalled?: (kept: Partial<Value>) => Partial<Value>;
}

const AS_IT_IS = {};

function heldFor<Value extends object>(
  name: string,
  initial: Value,
  {left = value => value}: Keeping<Value>,
): Held<Value> {
  const session = sessionNumber();
  const now = () => (useHeldStates.getState()[name] as Value | undefined) ?? initial;
  const hold = (value: Value | undefined) => {
    if (session !== sessionNumber()) return;
    useHeldStates.setState({[name]: value});
    const kept = value && left(value);
    void (kept ? keepAnswer(name, kept) : forgetAnswer(name));
  };
  return {
    now,
    change: changes => hold({...now(), ...(typeof changes === 'function' ? changes(now()) : changes)}),
    clear: () => hold(undefined),
  };
}

/**
 * The state of a page on which the member enters something: it stands there again when she comes back, since a tap on the
 * tab closes the page and the phone may end the app at any moment. It lasts until it's cleared or she signs out.
 * `initial` and `keeping` stay the same ones.
 */
export function useHeld<Value extends object>(
  name: string,
  initial: Value,
  keeping: Keeping<Value> = AS_IT_IS,
) {
  const value = useHeldStates(held => held[name] as Value | undefined) ?? initial;
  const begin = useCallback(() => heldFor(name, initial, keeping), [name, initial, keeping]);
  useEffect(() => {
    const recall = async () => {
      const held = begin();
      const kept = (await keptAnswer(name))?.answer as Partial<Value> | undefined;
      // What she has entered meanwhile counts, also when that has been sent by now.
      const isTouched = name in useHeldStates.getState();
      if (kept && !isTouched) held.change(keeping.recalled?.(kept) ?? kept);
    };
    void recall();
  }, [name, initial, keeping, begin]);
  return {value, begin};
}
