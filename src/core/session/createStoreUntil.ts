import {
  create,
  type Mutate,
  type StateCreator,
  type StoreApi,
  type StoreMutatorIdentifier,
  type UseBoundStore,
} from 'zustand';
import {forgetAnnouncements} from '../../platform/AccessibilityInfo';
import {forgetOfficersStates, registerNextPersonStore, reset, type Store} from './officersTablet';
import {sessionNumber, useAuthStore} from './session';

/** How long a store keeps its state. */
type Until =
  /** Until the member signs out or another one signs in. */
  | 'signOut'
  /**
   * Until the member signs out, or an officer's tablet turns to the next person. The officer gets her own state back
   * afterwards.
   */
  | 'nextPerson'
  /** Until the app ends. For state that belongs to nobody, or must outlive a session, such as a tablet's approval. */
  | 'appEnds';

type Create<State> = <Mutators extends [StoreMutatorIdentifier, unknown][] = []>(
  initial: StateCreator<State, [], Mutators>,
) => UseBoundStore<Mutate<StoreApi<State>, Mutators>>;

const signOutListeners: (() => void)[] = [];

/**
 * Creates a store that empties itself. Whatever the app holds in memory about a member must be in one of these, or the
 * next member could see it.
 */
export const createStoreUntil =
  <State>(until: Until): Create<State> =>
  initial => {
    const store = create<State>()(initial);
    if (until !== 'appEnds') atSignOut(() => reset(store as Store));
    if (until === 'nextPerson') registerNextPersonStore(store as Store);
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
  forgetOfficersStates();
  for (const end of signOutListeners) end();
});
