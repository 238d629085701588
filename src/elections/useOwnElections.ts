import {useCallback, useEffect, useMemo, useRef, useState} from 'react';
import {now} from '../core/clock';
import {asNumber, asRecord} from '../core/readers';
import {forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {useCachedRemote} from '../core/requests/useCachedRemote';
import {useHasWaited} from '../core/requests/useHasWaited';
import {RETRY_PACE, useRetryOnError, useRetryWhile} from '../core/requests/useRetryWhile';
import {useAuthStore} from '../core/session/session';
import {withTimeout} from '../core/withTimeout';
import {loadSharedElections, readElections} from './readElections';
import type {Election} from './records';
import {useRefreshAtVotingTimes} from './useRefreshAtVotingTimes';
import {isVerifiedToVote} from './verifiedToVote';
import {
  areAllAnswered,
  askForNewVoterStatuses,
  askForVoterStatuses,
  useVoterRecordsWithRetry,
} from './voterStatuses';

/** How long "Retry" stays busy at most: on a slow connection hundreds of old elections take minutes. */
const MAX_BUSY_MS = 5000;

/**
 * Loads the member's elections for home and the list. The page waits a moment for her voter statuses
 * (`useVoterRecords`) too, but only in elections for which `needsVoterStatus` returns true.
 */
export function useOwnElections(needsVoterStatus = (_: Election) => true) {
  const {data, isRefused, cachedAt, error, reload, refresh} = useCachedRemote(
    'elections',
    loadSharedElections,
    answer => {
      const {isPart, since} = asRecord(answer);
      return {elections: readElections(answer), isPart: isPart === true, since: asNumber(since)};
    },
  );
  const failed = error !== null;
  const fromServer = cachedAt === null && !isRefused && data ? data.elections : null;
  const latest = useRef(fromServer);
  latest.current = fromServer;
  const isVerified = useAuthStore(({user}) => isVerifiedToVote(user));
  const wasVerified = useRef<boolean | null>(null);
  useEffect(() => {
    if (!fromServer) return;
    // Home asks for closed elections too: the receipts page needs every voter status before it can show anything.
    // When an open page loads the list again, only new elections need a voter status, unless the member has just been
    // verified: she wasn't on any roll before.
    void (wasVerified.current === isVerified ? askForNewVoterStatuses : askForVoterStatuses)(fromServer);
    wasVerified.current = isVerified;
  }, [fromServer, isVerified]);
  const reloadList = () => {
    forgetRecentAnswers('elections');
    return refresh();
  };
  useRefreshAtVotingTimes(fromServer, reloadList);

  useRetryOnError(error, reload);

  // The page isn't rendered again for the voter statuses of other elections: there may be hundreds.
  const withStatus = (fromServer ?? []).filter(needsVoterStatus);
  // While the list fails, nothing else is retried: a server that is just recovering shouldn't get all requests at once.
  const records = useVoterRecordsWithRetry(withStatus, !failed);
  const areAnswered = areAllAnswered(withStatus, records);
  const hasVoted = withStatus.some(({id}) => records[id]?.participation === 'voted');
  const [staysAnswered, setStaysAnswered] = useState(false);
  if (areAnswered && hasVoted && !data?.isPart && !staysAnswered) setStaysAnswered(true);
  const isAnswered = areAnswered || staysAnswered;
  // Each response makes a new `fromServer`, so `loadedAt` is the time of the last response.
  const loadedAt = useMemo(now, [fromServer]);
  const hasWaited = useHasWaited(fromServer !== null, isAnswered);
  const elections = isAnswered || hasWaited ? fromServer : null;
  const isPart = elections !== null && data?.isPart === true;
  useRetryWhile(isPart, reloadList, RETRY_PACE);
  return {
    /** Null until the server has answered: a cached list doesn't say where the member still has to vote. */
    elections,
    /**
     * True once each election that needs a voter status has one, or couldn't be checked. If the member has receipts it
     * stays true while newly opened elections are checked, so that her receipts stay on the page.
     */
    isAnswered,
    /** The elections of the last answer, even if it comes from the cache. */
    lastKnownElections: data?.elections ?? [],
    cachedAt,
    /** When `elections` were loaded, if all or some of them couldn't be loaded again; otherwise null. */
    outdatedSince: fromServer && (data?.since ?? (failed ? loadedAt : null)),
    /** True if `elections` may be incomplete: the page can't say "none" then. */
    isPart,
    /** True if the last request failed or returned only a part. Earlier elections stay. */
    failed: failed || isPart,
    /** Asks for the list, and for the voter statuses that can have changed. */
    reload: useCallback(async () => {
      await Promise.all([
        reload(),
        withTimeout(MAX_BUSY_MS, askForVoterStatuses(latest.current ?? []), undefined),
      ]);
    }, [reload]),
  };
}
