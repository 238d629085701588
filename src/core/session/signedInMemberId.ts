import {useAuthStore} from './session';

/** The id of the member who is signed in now. */
export const signedInMemberId = (): string | null => useAuthStore.getState().user?.id ?? null;
