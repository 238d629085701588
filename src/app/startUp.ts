import {apiClient} from '../core/apiClient';
import {useAuthStore} from '../core/session';

/**
 * What starts when a member has signed in. Nothing waits for any of it, and one task that fails never
 * stops the others. Each task loads its own code, so that the sign-in screen needn't.
 */
export function startForMember() {
  useAuthStore.getState().refreshProfile();
}
