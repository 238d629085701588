import {useEffect} from 'react';
import {fewAtOnce} from '../../core/asking/fewAtOnce';
import {useRemote} from '../../core/asking/useRemote';
import {useAuthStore} from '../../core/session/session';
import {fetchElectionOutline} from '../outline';
import type {Election, ElectionOutline} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {statusOf} from '../statuses';

/** The races and figures of elections, by their ids. One that can't be had is missing. */
export function useOutlines(elections: readonly Election[] | null): Record<string, ElectionOutline> {
  const {data, refresh} = useRemote(async () => {
    const role = useAuthStore.getState().user?.role;
    // Of a closed election the list shows its turnout only, which isn't told to everybody.
    const wanted = (elections ?? []).filter(
      ({status}) => statusOf(status).group !== 'closed' || canSeeLiveTurnout(role),
    );
    const found = await fewAtOnce(wanted, async ({id}) => {
      const outline = await fetchElectionOutline(id, role).catch(() => null);
      return outline ? [[id, outline] as const] : [];
    });
    return Object.fromEntries(found.flat());
  });
  useEffect(() => {
    if (elections) void refresh();
  }, [elections, refresh]);
  return data ?? {};
}
