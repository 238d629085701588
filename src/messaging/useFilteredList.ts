import {useEffect, useRef} from 'react';
import {rejectEmpty} from '../core/api/answers';
import {asNumber, asRecord, asText} from '../core/readers';
import {useCachedRemote} from '../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {POLL_MS} from './polling';

export interface RegisteredList {
  /** Reloads the list, for pull-to-refresh. */
  refresh: () => Promise<void>;
  error: unknown;
}

/** The props that the inbox passes to its lists. */
export interface InboxListProps {
  /** The text that the member searches for. */
  q: string;
  org: string;
  /** Receives what the page needs to know of the list. */
  registerList: (list: RegisteredList) => void;
}

/**
 * Loads a list that the server filters and searches, and keeps it current while it is in view. The rows of the last
 * filter stay until the new ones come.
 */
export function useFilteredList<Found>(
  name: string,
  query: object,
  fetchList: () => Promise<unknown>,
  read: (answer: unknown) => Found,
) {
  const filter = JSON.stringify(query);
  const remote = useCachedRemote(
    name,
    async () => {
      const askedAt = performance.now();
      return {of: filter, askedAt, answer: rejectEmpty(await fetchList())};
    },
    cached => {
      const {of, askedAt, answer} = asRecord(cached);
      return {filter: asText(of), askedAt: asNumber(askedAt) ?? 0, found: read(answer)};
    },
  );
  const {data, cachedAt, reload, refresh} = remote;
  // A saved copy of another search must not be shown for this one.
  const shown = data && (cachedAt === null || data.filter === filter) ? data : null;

  useRefreshOnFocus(() => (shown ? refresh() : reload()), {again: refresh, everyMs: POLL_MS});
  const loadedFilter = useRef(filter);
  useEffect(() => {
    if (loadedFilter.current === filter) return;
    loadedFilter.current = filter;
    // The request renders the list again: let the member first see what she has chosen.
    const timer = setTimeout(reload);
    return () => clearTimeout(timer);
  }, [filter, reload]);

  return {
    ...remote,
    found: shown?.found ?? null,
    /** When the shown rows were requested. `Infinity` for a saved copy: times from earlier runs can't be compared. */
    askedAt: shown && cachedAt === null ? shown.askedAt : Infinity,
    cachedAt: shown && cachedAt,
    /** True when the rows are for the current filter, not for the last one. */
    isCurrent: shown?.filter === filter,
  };
}
