import {AppState} from 'react-native';
import {onBackOnline} from '../../platform/Network';
import {useAuthStore} from '../session/session';
import {wakeAll} from './worker';

/** The moments at which a send that failed a while ago is worth another try. */
export function watchForChances() {
  AppState.addEventListener('change', state => {
    if (state === 'active') void wakeAll();
  });
  onBackOnline(wakeAll);
  useAuthStore.subscribe((session, before) => {
    if (session.user && session.user.id !== before.user?.id) void wakeAll();
  });
}
