import {askRecently, forgetRecent} from '../core/asking/askRecently';
import {useInView} from '../core/asking/useInView';
import {useAuthStore} from '../core/session/session';

interface Store {
  getState: () => {failed: boolean};
}

/**
 * Keeps what a store knows of the member current on home and in the settings, which everybody opens again and again.
 * Gives whether she belongs to an organisation: nobody else is asked for.
 */
export function useMemberRecord(name: string, store: Store, load: () => Promise<unknown>): boolean {
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const ask = async () => {
    await load();
    if (store.getState().failed) forgetRecent(name);
  };
  useInView(() => isMember && askRecently(name, ask));
  return isMember;
}
