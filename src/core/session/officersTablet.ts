import type {StoreApi} from 'zustand';
import {forgetAnnouncements} from '../../platform/AccessibilityInfo';

export type Store = Pick<StoreApi<unknown>, 'getState' | 'getInitialState' | 'setState'>;

const nextPersonStores: Store[] = [];
/** The officer's own state of each store, while her tablet serves a member. */
let officersStates: Map<Store, unknown> | null = null;
let turns = 0;

export const reset = (store: Store) => store.setState(store.getInitialState(), true);

/** Makes each member whom an officer's tablet serves find this store empty. */
export const registerNextPersonStore = (store: Store) => void nextPersonStores.push(store);

/** Call this when an officer's tablet turns to a member, from the officer or from the member before. */
export function switchToMember() {
  turns += 1;
  forgetAnnouncements();
  officersStates ??= new Map(nextPersonStores.map(store => [store, store.getState()]));
  nextPersonStores.forEach(reset);
}

/** Call this when the tablet is the officer's again. */
export function switchToOfficer() {
  const saved = officersStates;
  if (!saved) return;
  forgetAnnouncements();
  officersStates = null;
  for (const store of nextPersonStores) store.setState(saved.get(store) ?? store.getInitialState(), true);
}

/** Returns a different number for each member whom an officer's tablet serves, and 0 while it serves nobody. */
export const turnNumber = () => (officersStates ? turns : 0);

/** Returns the officer's own state of a store while her tablet serves a member, and null otherwise. */
export const officersState = <State>(store: Pick<StoreApi<State>, 'getState'>) =>
  (officersStates?.get(store as Store) as State | undefined) ?? null;

export const forgetOfficersStates = () => {
  officersStates = null;
};
