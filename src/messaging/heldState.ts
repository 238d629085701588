import {useCallback} from 'react';
import {createUntil} from '../core/session/createUntil';
import {sessionNumber} from '../core/session/session';

/** By the name of the field. */
const useHeldStates = createUntil<Record<string, object>>('signOut')(() => ({}));

/** What a page holds of one member, reachable also after the page has closed. */
export interface Held<Value> {
  now: () => Value;
  change: (changes: Partial<Value> | ((now: Value) => Partial<Value>)) => void;
}

function heldFor<Value extends object>(name: string, initial: Value): Held<Value> {
  const session = sessionNumber();
  const now = () => (useHeldStates.getState()[name] as Value | undefined) ?? initial;
  return {
    now,
    change: changes => {
      if (session !== sessionNumber()) return;
      const changed = typeof changes === 'function' ? changes(now()) : changes;
      useHeldStates.setState({[name]: {...now(), ...changed}});
    },
  };
}

/**
 * The state of a page in which the member writes: what she wrote, and how sending it ended, stand there again when
 * she comes back. It lasts until she signs out or the app ends.
 */
export function useHeld<Value extends object>(name: string, initial: Value) {
  const value = useHeldStates(held => held[name] as Value | undefined) ?? initial;
  const begin = useCallback(() => heldFor(name, initial), [name, initial]);
  return {value, begin};
}
