import {useEffect} from 'react';
import {askRecently, forgetRecent} from '../core/asking/askRecently';
import {useInView} from '../core/asking/useInView';
import {useAuthStore} from '../core/session/session';

interface MemberRecord {
  name: string;
  store: {getState: () => {failed: boolean}};
  load: () => Promise<unknown>;
  /** True when the member is no agent or canvasser. That hardly ever changes, so returning doesn't load it again. */
  isOutsider: boolean;
  isRefreshing?: boolean;
}

/**
 * Keeps a member's agent or canvasser record current on home and in the settings, without a request for each visit.
 * Returns whether she belongs to an organisation: nobody else has such a record.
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
