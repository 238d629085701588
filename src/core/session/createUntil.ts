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

/** How long a store remembers. */
type Until =
  /** The member signs out, or another one signs in. */
  | 'signOut'
  /** As above, or an officer's tablet turns to the next person. The officer finds her own again when it's back. */
  | 'nextPerson'
  /** For what is nobody's, or must outlive a session, such as a tablet's approval. */
  | 'appEnds';

type Create<State> = <Mutators extends [StoreMutatorIdentifier, unknown][] = []>(
  initial: StateCreator<State, [], Mutators>,
) => UseBoundStore<Mutate<StoreApi<State>, Mutators>>;

type Store = Pick<StoreApi<unknown>, 'getState' | 'getInitialState' | 'setState'>;

const forgetters: (() => void)[] = [];
const ofOnePerson: Store[] = [];
/** What the stores held of an officer, while her tablet serves somebody else. */
let setAside: Map<Store, unknown> | null = null;

const forget = (store: Store) => store.setState(store.getInitialState(), true);

/** Makes a store. All that the app holds in memory of a member stands in one of these, and is forgotten by itself. */
export const createUntil =
  <State>(until: Until): Create<State> =>
  initial => {
    const store = create<State>()(initial);
    if (until !== 'appEnds') atSignOut(() => forget(store as Store));
    if (until === 'nextPerson') ofOnePerson.push(store as Store);
    return store;
  };

/** For what has to be ended, not only forgotten. The member's session is over by then. */
export const atSignOut = (end: () => void) => void forgetters.push(end);

let session = sessionNumber();
useAuthStore.subscribe(({user}, before) => {
  if (session === sessionNumber()) return;
  session = sessionNumber();
  // What the phone has kept for her was read before she signed in again.
  if (user && !before.user) return;
  forgetAnnouncements();
  setAside = null;
  for (const end of forgetters) end();
});

let turns = 0;
/** Another one for each member whom an officer's tablet serves, and 0 for whoever is signed in. */
export const turnNumber = () => (setAside ? turns : 0);

/** What a store held of the officer, while her tablet serves somebody else. */
export const officersOwn = <State>(store: Pick<StoreApi<State>, 'getState'>) =>
  (setAside?.get(store as Store) as State | undefined) ?? null;

/** An officer's tablet turns to a member: from the officer, or from the member before. */
export function turnToMember() {
  turns += 1;
  forgetAnnouncements();
  setAside ??= new Map(ofOnePerson.map(store => [store, store.getState()]));
  ofOnePerson.forEach(forget);
}

/** The tablet is its officer's again. */
export function turnToOfficer() {
  const own = setAside;
  if (!own) return;
  forgetAnnouncements();
  setAside = null;
  for (const store of ofOnePerson) store.setState(own.get(store) ?? store.getInitialState(), true);
}
