import {useSyncExternalStore} from 'react';

/** Holds what changes with every frame, so that only the parts that show it re-render. */
export interface LiveStore<Value> {
  get: () => Value;
  set: (value: Value) => void;
  subscribe: (listener: () => void) => () => void;
}

export function createLiveStore<Value>(initial: Value): LiveStore<Value> {
  let value = initial;
  const listeners = new Set<() => void>();
  return {
    get: () => value,
    set: next => {
      value = next;
      for (const listener of [...listeners]) listener();
    },
    subscribe: listener => {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}

export const useLive = <Value>(store: LiveStore<Value>): Value =>
  useSyncExternalStore(store.subscribe, store.get);
