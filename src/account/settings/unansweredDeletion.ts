import {Alert} from 'react-native';
import {useAuthStore} from '../../core/session/session';
import {tr} from '../../i18n';
import {KEEP_DAYS} from '../rules/deletion';
import '../texts/deleteAccount';

/** A request that got no answer may reach the server, and be done, for so long. */
const MAY_STILL_ARRIVE_MS = 60_000;

// biome-ignore lint/plugin/heldInMemory: it waits for the very sign-out, to tell why it came.
let stopWaiting: (() => void) | null = null;

export const tellDeleted = () =>
  Alert.alert(tr('profile.del.doneTitle'), tr('profile.del.doneBody', {days: KEEP_DAYS}));

/**
 * After a lost answer the account may be deleted: then the server soon ends the session, and this tells why. An account
 * whose profile the server still gives later stands, and its session ends for other reasons.
 */
export function expectDeletion() {
  stopWaiting?.();
  const arrivesUntil = performance.now() + MAY_STILL_ARRIVE_MS;
  stopWaiting = useAuthStore.subscribe(({isAuthenticated, user}, before) => {
    if (isAuthenticated) {
      if (user !== before.user && performance.now() > arrivesUntil) forgetDeletion();
      return;
    }
    forgetDeletion();
    tellDeleted();
  });
}

/** The session ends for another reason. */
export function forgetDeletion() {
  stopWaiting?.();
  stopWaiting = null;
}
