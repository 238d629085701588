import {useEffect, useState} from 'react';
import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../core/session/session';

interface MemberRecord {
  name: string;
  store: {getState: () => {failed: boolean}};
  load: () => Promise<unknown>;
  /**
   * True if the member is known to be no agent or canvasser. That rarely changes, so the record isn't loaded again each
   * time she returns to the app.
   */
  isOutsider: boolean;
  isRefreshing?: boolean;
}

/**
 * Keeps a member's agent or canvasser record current on home and in the settings, without a request for each visit.
 * Returns whether she belongs to an organisation: nobody else has such a record.
 */
export function useMemberRecord({name, store, load, isOutsider, isRefreshing}: MemberRecord): boolean {
  const hasOrganization = useAuthStore(session => Boolean(session.user?.organizationId));
  const loadRecord = async () => {
    await load();
    if (store.getState().failed) forgetRecentAnswers(name);
  };
  const refresh = () => hasOrganization && dedupeRequest(name, loadRecord);
  useRefreshOnFocus(refresh, {again: () => isOutsider || refresh()});
  useEffect(() => {
    if (isRefreshing) void refresh();
  }, [isRefreshing]);
  return hasOrganization;
}

/**
 * Returns whether home shows a member's tile because of her reports: while some are unsent, and then until her record is
 * known. Otherwise, the tile would disappear for some seconds if the last report arrived before the record, and a press
 * at that moment would be lost.
 */
export function useTileForReports(hasUnsent: boolean, isRecordKnown: boolean): boolean {
  // Nobody without an organisation has a record to wait for.
  const hasOrganization = useAuthStore(session => Boolean(session.user?.organizationId));
  const [wasShown, setWasShown] = useState(false);
  const isShown = hasUnsent || (wasShown && hasOrganization && !isRecordKnown);
  if (isShown !== wasShown) setWasShown(isShown);
  return isShown;
}
