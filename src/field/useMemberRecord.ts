import {useEffect} from 'react';
import {askRecently, forgetRecent} from '../core/asking/askRecently';
import {useInView} from '../core/asking/useInView';
import {useAuthStore} from '../core/session/session';

interface MemberRecord {
  name: string;
  store: {getState: () => {failed: boolean}};
  load: () => Promise<unknown>;
  /** The server has told that she has nothing to do with this, as most members: that hardly ever changes. */
  isOutsider: boolean;
  isRefreshing?: boolean;
}

/**
 * Keeps what a store knows of the member current on home and in the settings, which everybody opens again and again.
 * Gives whether she belongs to an organisation: nobody else is asked for.
 */
export function useMemberRecord({name, store, load, isOutsider, isRefreshing}: MemberRecord): boolean {
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const ask = async () => {
    await load();
    if (store.getState().failed) forgetRecent(name);
  };
  const look = () => isMember && askRecently(name, ask);
  useInView(look, {again: () => isOutsider || look()});
  useEffect(() => {
    if (isRefreshing) void look();
  }, [isRefreshing]);
  return isMember;
}
