import {useCallback, useEffect, useRef, useState} from 'react';
import {askRecently} from '../../core/asking/askRecently';
import {useAuthStore} from '../../core/session/session';
import {fewAtOnce} from '../../platform/fewAtOnce';
import {type ElectionOutline, fetchElectionOutline} from '../outline';
import type {Election} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {statusOf} from '../statuses';

type Outlines = Record<string, ElectionOutline>;

/** The races and figures of elections, by their ids. One that can't be had is missing. */
export function useOutlines(elections: readonly Election[] | null) {
  const [outlines, setOutlines] = useState<Outlines>({});
  const latest = useRef(elections);
  latest.current = elections;

  const ask = useCallback(async (withinMs?: number) => {
    const role = useAuthStore.getState().user?.role;
    // Of a closed election the list shows its turnout only, which isn't told to everybody.
    const wanted = (latest.current ?? []).filter(
      ({status}) => statusOf(status).group !== 'closed' || canSeeLiveTurnout(role),
    );
    await fewAtOnce(wanted, async ({id, status}) => {
      const outline = await askRecently(
        `outline.${id}.${status}`,
        () => fetchElectionOutline(id, role),
        withinMs,
      ).catch(() => null);
      if (outline) setOutlines(known => ({...known, [id]: outline}));
    });
  }, []);
  // An open page asks only for those that are new or have changed; a page that comes back, for all.
  useEffect(() => {
    if (elections) void ask(Number.POSITIVE_INFINITY);
  }, [elections, ask]);
  return {outlines, reload: ask};
}
