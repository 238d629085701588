import {useEffect} from 'react';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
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
    if (store.getState().failed) forgetRecentAnswers(name);
  };
  const look = () => isMember && dedupeRequest(name, ask);
  useRefreshOnFocus(look, {again: () => isOutsider || look()});
  useEffect(() => {
    if (isRefreshing) void look();
  }, [isRefreshing]);
  return isMember;
}
