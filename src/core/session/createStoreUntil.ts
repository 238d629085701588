import {
  create,
  type Mutate,
  type StateCreator,
  type StoreApi,
  type StoreMutatorIdentifier,
  type UseBoundStore,
} from 'zustand';
import {forgetAnnouncements} from '../../platform/AccessibilityInfo';
import {sessionNumber, useAuthStore} from './session';

/** How long a store keeps its state. */
type Until =
  /** Until the member signs out or another one signs in. */
  | 'signOut'
  /** As above, or until an officer's tablet turns to the next person. Afterwards the officer's own state comes back. */
  | 'nextPerson'
  /** Until the app ends. For state that belongs to nobody, or must outlive a session, such as a tablet's approval. */
  | 'appEnds';

type Create<State> = <Mutators extends [StoreMutatorIdentifier, unknown][] = []>(
  initial: StateCreator<State, [], Mutators>,
) => UseBoundStore<Mutate<StoreApi<State>, Mutators>>;

type Store = Pick<StoreApi<unknown>, 'getState' | 'getInitialState' | 'setState'>;

const signOutListeners: (() => void)[] = [];
const nextPersonStores: Store[] = [];
/** The officer's own state of each store, while her tablet serves somebody else. */
let officersStates: Map<Store, unknown> | null = null;

const reset = (store: Store) => store.setState(store.getInitialState(), true);

/**
 * Creates a store that empties itself. Whatever the app holds in memory about a member must be in one of these, or the
 * next member could see it.
 */
export const createStoreUntil =
  <State>(until: Until): Create<State> =>
  initial => {
    const store = create<State>()(initial);
    if (until !== 'appEnds') atSignOut(() => reset(store as Store));
    if (until === 'nextPerson') nextPersonStores.push(store as Store);
    return store;
  };

/** Runs `end` after each sign-out, for work that must be stopped, not only forgotten. The session is already over then. */
export const atSignOut = (end: () => void) => void signOutListeners.push(end);

let session = sessionNumber();
useAuthStore.subscribe(({user}, before) => {
  if (session === sessionNumber()) return;
  session = sessionNumber();
  // After a sign-in, keep the stores: they may hold what the phone had saved for this member.
  if (user && !before.user) return;
  forgetAnnouncements();
  officersStates = null;
  for (const end of signOutListeners) end();
});

let turns = 0;
/** Returns a different number for each member whom an officer's tablet serves, and 0 while it serves nobody. */
export const turnNumber = () => (officersStates ? turns : 0);

/** Returns the officer's own state of a store while her tablet serves somebody else, and null otherwise. */
export const officersState = <State>(store: Pick<StoreApi<State>, 'getState'>) =>
  (officersStates?.get(store as Store) as State | undefined) ?? null;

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
