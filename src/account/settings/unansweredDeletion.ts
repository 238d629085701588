import {Alert} from 'react-native';
import {useAuthStore} from '../../core/session/session';
import {tr} from '../../i18n';
import {KEEP_DAYS} from '../rules/deletion';
import '../texts/deleteAccount';

let stopWaiting: (() => void) | null = null;

export const tellDeleted = () =>
  Alert.alert(tr('profile.del.doneTitle'), tr('profile.del.doneBody', {days: KEEP_DAYS}));

/** After a lost answer the account may be deleted: then the server soon ends the session, and this tells why. */
export function expectDeletion() {
  stopWaiting?.();
  stopWaiting = useAuthStore.subscribe(({isAuthenticated}) => {
    if (isAuthenticated) return;
    forgetDeletion();
    tellDeleted();
  });
}

/** The session ends for another reason. */
export function forgetDeletion() {
  stopWaiting?.();
  stopWaiting = null;
}
