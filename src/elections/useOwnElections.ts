import {useCallback, useEffect, useMemo, useRef, useState} from 'react';
import {forgetRecent} from '../core/asking/askRecently';
import {TRY_AGAIN, useAskAgain, useTryAgain} from '../core/asking/useAskAgain';
import {useKept} from '../core/asking/useKept';
import {now} from '../core/clock';
import {asNumber, asRecord} from '../core/readers';
import {within} from '../core/within';
import {readElections, shareElections} from './readElections';
import type {Election} from './records';
import {useHasWaited} from './useHasWaited';
import {useLookAgain} from './useLookAgain';
import {areAllAnswered, askForNewVoterStatuses, askForVoterStatuses, useStandings} from './voterStatuses';

/** A "Retry" stays busy so long at most: on a stalled line hundreds of old elections take minutes. */
const PATIENCE_MS = 5000;

/**
 * The member's elections, as home and the list show them. How she stands in each is told by `useVoterRecords`: the page
 * waits a moment for that, but only where it `matters` to it.
 */
export function useOwnElections(matters = (_: Election) => true) {
  const {data, isRefused, keptAt, error, reload, refresh} = useKept('elections', shareElections, answer => {
    const {isPart, since} = asRecord(answer);
    return {elections: readElections(answer), isPart: isPart === true, since: asNumber(since)};
  });
  const failed = error !== null;
  const told = keptAt === null && !isRefused && data ? data.elections : null;
  const latest = useRef(told);
  latest.current = told;
  const hasAsked = useRef(false);
  useEffect(() => {
    if (!told) return;
    // An open page that looks at the list again asks only for elections that are new to it.
    void (hasAsked.current ? askForNewVoterStatuses(told) : askForVoterStatuses(told));
    hasAsked.current = true;
  }, [told]);
  const look = () => {
    forgetRecent('elections');
    return refresh();
  };
  useLookAgain(told, look);

  useTryAgain(error, reload);

  // The list comes first: a server that has only just come back isn't asked for everything.
  const standings = useStandings(failed ? [] : (told ?? []));
  const areAnswered = areAllAnswered(told ?? [], standings);
  const hasVoted = told?.some(({id}) => standings[id]?.standing === 'voted');
  const [wereAnswered, setWereAnswered] = useState(false);
  if (areAnswered && hasVoted && !data?.isPart && !wereAnswered) setWereAnswered(true);
  const isAnswered = areAnswered || wereAnswered;
  // When they were told.
  const toldAt = useMemo(now, [told]);
  const hasWaited = useHasWaited(told !== null);
  const isEnough = isAnswered || areAllAnswered((told ?? []).filter(matters), standings);
  const elections = isEnough || hasWaited ? told : null;
  const isPart = elections !== null && data?.isPart === true;
  useAskAgain(isPart, look, TRY_AGAIN);
  return {
    /** Null until the server has told them: nobody knows then where she still has to vote. */
    elections,
    /**
     * Of every one it's known how she stands there, or that it couldn't be checked. Once it was of a whole list, the
     * ballots that she reads of stay while that is asked where voting has opened since; that there are none doesn't.
     */
    isAnswered,
    /** Those of the last answer, however old. */
    earlier: data?.elections ?? [],
    keptAt,
    /** How old `elections` are, once they could have changed unseen. */
    outdatedSince: told && (data?.since ?? (failed ? toldAt : null)),
    /** Some of `elections` may be missing: what isn't among them isn't "none". */
    isPart,
    /** The last question for them got no answer, or not a whole one. What was told before stays. */
    failed: failed || isPart,
    /** Asks for what can have changed since it was last asked for. */
    reload: useCallback(async () => {
      await Promise.all([
        reload(),
        within(PATIENCE_MS, askForVoterStatuses(latest.current ?? []), undefined),
      ]);
    }, [reload]),
  };
}
