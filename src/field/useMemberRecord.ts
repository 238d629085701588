import {useEffect} from 'react';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../core/session/session';

interface MemberRecord {
  name: string;
  store: {getState: () => {failed: boolean}};
  load: () => Promise<unknown>;
  /** True when the member is no agent or canvasser. That hardly ever changes, so returning to the app loads nothing. */
  isOutsider: boolean;
  isRefreshing?: boolean;
}

/**
 * Keeps a member's agent or canvasser record current on home and in the settings, without a request for each visit.
 * Returns whether she belongs to an organisation: nobody else has such a record.
 */
export function useMemberRecord({name, store, load, isOutsider, isRefreshing}: MemberRecord): boolean {
  const isMember = useAuthStore(session => Boolean(session.user?.organizationId));
  const loadRecord = async () => {
    await load();
    if (store.getState().failed) forgetRecentAnswers(name);
  };
  const refresh = () => isMember && dedupeRequest(name, loadRecord);
  useRefreshOnFocus(refresh, {again: () => isOutsider || refresh()});
  useEffect(() => {
    if (isRefreshing) void refresh();
  }, [isRefreshing]);
  return isMember;
}
