import {useCallback} from 'react';
import {create} from 'zustand';
import {isStillTheirs, type WorkOwner, whoseWork} from '../core/session/WorkOwner';

/** By the name of the field, for the member whose turn it is. */
const useHeldStates = create<{turn: string; states: Record<string, object>}>(() => ({turn: '', states: {}}));

const stateOf = <Value extends object>(
  {turn, states}: ReturnType<typeof useHeldStates.getState>,
  name: string,
  initial: Value,
) => (turn === whoseWork().turn ? ((states[name] as Value | undefined) ?? initial) : initial);

/** What a page holds of one member, reachable also after the page has closed. */
export interface Held<Value> {
  now: () => Value;
  change: (changes: Partial<Value> | ((now: Value) => Partial<Value>)) => void;
}

export function heldFor<Value extends object>(name: string, initial: Value, owner: WorkOwner): Held<Value> {
  const now = () => stateOf(useHeldStates.getState(), name, initial);
  return {
    now,
    change: changes => {
      if (!isStillTheirs(owner)) return;
      const {turn, states} = useHeldStates.getState();
      const value = {...now(), ...(typeof changes === 'function' ? changes(now()) : changes)};
      useHeldStates.setState({turn: owner.turn, states: {...(turn === owner.turn && states), [name]: value}});
    },
  };
}

/**
 * The state of a page in which the member writes: what she wrote, and how sending it ended, stand there again when
 * she comes back. It lasts until she signs out or the app ends.
 */
export function useHeld<Value extends object>(name: string, initial: Value) {
  const value = useHeldStates(held => stateOf(held, name, initial));
  const begin = useCallback(() => heldFor(name, initial, whoseWork()), [name, initial]);
  return {value, begin};
}
