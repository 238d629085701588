import {useEffect, useMemo} from 'react';
import {apiClient} from '../../core/api/apiClient';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {now} from '../../core/clock';
import {dedupeRequest, forgetRecentAnswers} from '../../core/requests/dedupeRequest';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useHasWaited} from '../../core/requests/useHasWaited';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useRetryOnError} from '../../core/requests/useRetryWhile';
import {useAuthStore} from '../../core/session/session';
import {askForElection, forgetElection} from '../askForElection';
import {askForResults} from '../askForResults';
import {askForBallotPaper, readBallotPaper} from '../ballotPaper';
import {type Election, readElection} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {RESULT_STATUSES, TURNOUT_STATUSES} from '../statuses';
import {type Figures, readFigures} from '../turnout';
import {useRefreshAtVotingTimes} from '../useRefreshAtVotingTimes';
import {askWhetherVerified, isVerifiedToVote} from '../verifiedToVote';
import {
  areAllAnswered,
  askForVoterStatuses,
  couldNotCheck,
  forgetNotOnRoll,
  useVoterRecordsWithRetry,
} from '../voterStatuses';
import {type ReleasedResults, readResults} from './readResults';

async function askForFigures({id, status}: Election): Promise<Figures | null> {
  if (canSeeLiveTurnout(useAuthStore.getState().user?.role)) {
    return apiClient.getVotingStats(id).then(readFigures, () => null);
  }
  return TURNOUT_STATUSES.includes(status ?? '') ? readFigures(await apiClient.getTurnoutSummary(id)) : null;
}

/** Holds back an answer from a moment ago until the page has been drawn: the member sees at once that it opens. */
async function onceDrawn<Answer>(request: Promise<Answer>) {
  const [answer] = await Promise.all([request, new Promise(resolve => setTimeout(resolve))]);
  return answer;
}

/** Loads all that an election's page shows. The parts load separately, and a part that fails keeps its last answer. */
export function useElection(id: string) {
  const details = useCachedRemote(
    `election.${id}`,
    () => onceDrawn(askForElection(id)),
    answer => ({election: readElection(answer)}),
  );
  const paper = useCachedRemote(
    `ballotPaper.${id}`,
    () => onceDrawn(dedupeRequest(`ballotPaper.${id}`, () => askForBallotPaper(id))),
    readBallotPaper,
  );
  const {data, cachedAt} = details;
  const election = data?.election ?? null;
  const fromServer = cachedAt === null ? election : null;
  // Each response makes a new `fromServer`, so `loadedAt` is the time of the last response.
  const loadedAt = useMemo(now, [fromServer]);
  // Figures and results depend on the election's status, so they are loaded again when it changes.
  const status = fromServer?.status;
  const figures = useRemote(
    async () => fromServer && dedupeRequest(`figures.${id}.${status}`, () => askForFigures(fromServer)),
  );
  const results = useRemote(async (): Promise<ReleasedResults | null> => {
    if (!fromServer || !RESULT_STATUSES.includes(fromServer.status ?? '')) return null;
    const races = readResults(await askForResults(fromServer));
    // An empty answer doesn't replace results that were released before.
    return races.length ? {races, isCertified: fromServer.status === 'CERTIFIED'} : results.data;
  });
  const records = useVoterRecordsWithRetry(election ? [election] : []);
  const record = records[id];
  const hasWaited = useHasWaited(election !== null, election !== null && areAllAnswered([election], records));

  const [loadFigures, loadResults] = [figures.reload, results.reload];
  useEffect(() => {
    if (status === undefined) return;
    void loadFigures();
    void loadResults();
  }, [status, loadFigures, loadResults]);

  // `askForVoterStatuses` requests nothing before voting opens: members may not be on the roll yet.
  const loadVoterStatus = () => askForVoterStatuses(election ? [election] : []);
  // Until the member is verified she is on no roll, so the question is asked again once she is.
  const isVerified = useAuthStore(({user}) => isVerifiedToVote(user));
  useEffect(() => void loadVoterStatus(), [election?.status, isVerified]);

  const load = async () => {
    void askWhetherVerified();
    forgetNotOnRoll(id);
    const byStatus = fromServer ? [loadFigures(), loadResults()] : [];
    await Promise.all([loadVoterStatus(), details.reload(), paper.reload(), ...byStatus]);
  };
  useRefreshOnFocus(load);
  useRetryOnError(details.error, details.reload);
  useRetryOnError(paper.error, paper.reload);
  useRetryOnError(figures.error, loadFigures);
  useRetryOnError(results.error, loadResults);
  const elections = useMemo(() => fromServer && [fromServer], [fromServer]);
  useRefreshAtVotingTimes(elections, () => {
    forgetElection(id);
    return details.refresh();
  });

  return {
    election,
    /** True if the server has answered that there is no such election. */
    isMissing: details.data !== null && !election,
    cachedAt,
    /** When `election` was loaded, if loading it again has failed; otherwise null. */
    outdatedSince: fromServer && details.error !== null ? loadedAt : null,
    failed: details.error !== null,
    paper: paper.data,
    paperError: paper.error,
    paperCachedAt: paper.cachedAt,
    /** Null until the server has answered. */
    participation: record?.participation ?? null,
    isUnchecked: couldNotCheck(record),
    /** True once the page can be shown. It waits a moment for the voter status, which decides what the page offers. */
    isReady: election !== null && hasWaited,
    figures: figures.data,
    figuresFailed: figures.error !== null && !isFinalRefusal(figures.error),
    results: results.data,
    resultsFailed: results.error !== null && !isFinalRefusal(results.error),
    ...useRefresh(load),
    /**
     * Loads everything again, even what was loaded a moment ago: an officer's step may have changed all of it. Resolves as
     * soon as the election itself has loaded, because the next step depends on nothing else.
     */
    reloadAll: () => {
      forgetRecentAnswers();
      void load();
      return details.refresh();
    },
  };
}
