import {useCallback, useEffect, useRef, useState} from 'react';
import {dedupeRequest} from '../../core/requests/dedupeRequest';
import {useAuthStore} from '../../core/session/session';
import {fewAtOnce} from '../../platform/fewAtOnce';
import {askForOutline, type ElectionOutline} from '../outline';
import type {Election} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {statusOf} from '../statuses';

type Outlines = Record<string, ElectionOutline>;

/** Returns the outlines of elections by their ids. An outline that failed to load is missing. */
export function useOutlines(elections: readonly Election[] | null) {
  const [outlines, setOutlines] = useState<Outlines>({});
  const latest = useRef(elections);
  latest.current = elections;

  const ask = useCallback(async (withinMs?: number) => {
    const role = useAuthStore.getState().user?.role;
    // For a closed election the list needs only the turnout, which the outline has for some roles only.
    const needed = (latest.current ?? []).filter(
      ({status}) => statusOf(status).group !== 'closed' || canSeeLiveTurnout(role),
    );
    await fewAtOnce(needed, async ({id, status}) => {
      const outline = await dedupeRequest(
        `outline.${id}.${status}`,
        () => askForOutline(id, role),
        withinMs,
      ).catch(() => null);
      if (!outline) return;
      // An outline from a moment ago is the same object. The list isn't rendered again for it.
      setOutlines(previous => (previous[id] === outline ? previous : {...previous, [id]: outline}));
    });
  }, []);
  // An open page asks only for outlines that are new or whose election has another status. `reload` asks for all.
  useEffect(() => {
    if (elections) void ask(Number.POSITIVE_INFINITY);
  }, [elections, ask]);
  return {outlines, reload: ask};
}
