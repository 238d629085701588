import {useAuthStore} from './session';

/** The id of the member who is signed in now. */
export const signedInMember = (): string | null => useAuthStore.getState().user?.id ?? null;
