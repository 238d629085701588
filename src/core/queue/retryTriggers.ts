import {AppState} from 'react-native';
import {onBackOnline} from '../../platform/Network';
import {useAuthStore} from '../session/session';
import {wakeAll} from './worker';

/** Retries failed sends when the app returns to the foreground, the phone is back online or a member signs in. */
export function watchRetryTriggers() {
  AppState.addEventListener('change', state => {
    if (state === 'active') void wakeAll();
  });
  onBackOnline(wakeAll);
  useAuthStore.subscribe((session, before) => {
    if (session.user && session.user.id !== before.user?.id) void wakeAll();
  });
}
