import {useEffect, useRef} from 'react';
import {notEmpty} from '../core/api/answers';
import {useInView} from '../core/asking/useInView';
import {useKept} from '../core/asking/useKept';
import {asNumber, asRecord, asText} from '../core/readers';
import {POLL_MS} from './polling';

/** What a list takes of the inbox in which it stands. */
export interface InboxListProps {
  /** What the member searches for. */
  q: string;
  org: string;
  /** Is handed what loads the list quietly, for pulling down. */
  register: (refresh: () => Promise<void>) => void;
}

/**
 * A list of which the server picks what a filter and a search want, kept current while it's in front. The rows of
 * another choice stay until the new ones come.
 */
export function useFilteredList<Found>(
  name: string,
  wanted: object,
  ask: () => Promise<unknown>,
  read: (answer: unknown) => Found,
) {
  const of = JSON.stringify(wanted);
  const remote = useKept(
    name,
    async () => {
      const askedAt = performance.now();
      return {of, askedAt, answer: notEmpty(await ask())};
    },
    kept => {
      const {of, askedAt, answer} = asRecord(kept);
      return {of: asText(of), askedAt: asNumber(askedAt) ?? 0, found: read(answer)};
    },
  );
  const {data, keptAt, reload, refresh} = remote;
  // What was kept of another search says nothing here.
  const shown = data && (keptAt === null || data.of === of) ? data : null;

  useInView(() => (shown ? refresh() : reload()), {again: refresh, everyMs: POLL_MS});
  const asked = useRef(of);
  useEffect(() => {
    if (asked.current !== of) void reload();
    asked.current = of;
  }, [of, reload]);

  return {
    ...remote,
    found: shown?.found ?? null,
    /** When what is shown was asked for. Of what the phone has kept nobody knows. */
    askedAt: shown && keptAt === null ? shown.askedAt : Infinity,
    keptAt: shown && keptAt,
    /** What was asked for last, not what is held from before. */
    isCurrent: shown?.of === of,
  };
}
