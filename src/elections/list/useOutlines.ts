import {useEffect} from 'react';
import {useRemote} from '../../core/asking/useRemote';
import {useAuthStore} from '../../core/session/session';
import {fetchElectionOutline} from '../outline';
import type {Election, ElectionOutline} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {statusOf} from '../statuses';

/** More at once would share a weak line until none of them arrives in time. */
const AT_ONCE = 4;

/** The races and figures of elections, by their ids. One that can't be had is missing. */
export function useOutlines(elections: readonly Election[] | null): Record<string, ElectionOutline> {
  const {data, refresh} = useRemote(async () => {
    const role = useAuthStore.getState().user?.role;
    // Of a closed election the list shows its turnout only, which isn't told to everybody.
    const left = (elections ?? []).filter(
      ({status}) => statusOf(status).group !== 'closed' || canSeeLiveTurnout(role),
    );
    const outlines: Record<string, ElectionOutline> = {};
    const askForTheRest = async () => {
      for (let next = left.shift(); next; next = left.shift()) {
        const outline = await fetchElectionOutline(next.id, role).catch(() => null);
        if (outline) outlines[next.id] = outline;
      }
    };
    await Promise.all(Array.from({length: AT_ONCE}, askForTheRest));
    return outlines;
  });
  useEffect(() => {
    if (elections) void refresh();
  }, [elections, refresh]);
  return data ?? {};
}
