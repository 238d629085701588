import {useEffect, useMemo} from 'react';
import {isRefused} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isFinalRefusal} from '../../core/api/finalRefusal';
import {askRecently, forgetRecent} from '../../core/asking/askRecently';
import {useTryAgain} from '../../core/asking/useAskAgain';
import {useInView} from '../../core/asking/useInView';
import {useKept} from '../../core/asking/useKept';
import {useRefresh} from '../../core/asking/useRefresh';
import {useRemote} from '../../core/asking/useRemote';
import {now} from '../../core/clock';
import {useAuthStore} from '../../core/session/session';
import {askForElection, forgetElection} from '../askForElection';
import {askForResults} from '../askForResults';
import {askForBallotPaper, readBallotPaper} from '../ballotPaper';
import {askWhetherVerified} from '../canOpenBallot';
import {type Election, readElection} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {RESULT_STATUSES, TURNOUT_STATUSES} from '../statuses';
import {type Figures, readFigures} from '../turnout';
import {useHasWaited} from '../useHasWaited';
import {useLookAgain} from '../useLookAgain';
import {areAllAnswered, askForVoterStatuses, couldNotCheck, useStandings} from '../voterStatuses';
import {type ReleasedResults, readResults} from './readResults';

async function askForFigures({id, status}: Election): Promise<Figures | null> {
  if (canSeeLiveTurnout(useAuthStore.getState().user?.role)) {
    return apiClient.getVotingStats(id).then(readFigures, () => null);
  }
  if (!TURNOUT_STATUSES.includes(status ?? '')) return null;
  try {
    return readFigures(await apiClient.getTurnoutSummary(id));
  } catch (error) {
    if (isRefused(error)) return null;
    throw error;
  }
}

/** All that an election's page shows. Its parts come by themselves; those that fail leave what was there. */
export function useElection(id: string) {
  const kept = useKept(
    `election.${id}`,
    () => askForElection(id),
    answer => ({election: readElection(answer)}),
  );
  const paper = useKept(
    `ballotPaper.${id}`,
    () => askRecently(`ballotPaper.${id}`, () => askForBallotPaper(id)),
    readBallotPaper,
  );
  const {data, keptAt} = kept;
  const election = data?.election ?? null;
  const told = keptAt === null ? election : null;
  // When it was told.
  const toldAt = useMemo(now, [told]);
  // Both depend on where the election stands, so they are asked for anew whenever that changes.
  const status = told?.status;
  const figures = useRemote(
    async () => told && askRecently(`figures.${id}.${status}`, () => askForFigures(told)),
  );
  const results = useRemote(async (): Promise<ReleasedResults | null> => {
    if (!told || !RESULT_STATUSES.includes(told.status ?? '')) return null;
    const races = readResults(await askForResults(told));
    // An empty answer says nothing against those that were released.
    return races.length ? {races, isCertified: told.status === 'CERTIFIED'} : results.data;
  });
  const records = useStandings(election ? [election] : []);
  const record = records[id];
  const hasWaited = useHasWaited(election !== null);

  const [loadFigures, loadResults] = [figures.reload, results.reload];
  useEffect(() => {
    if (status === undefined) return;
    void loadFigures();
    void loadResults();
  }, [status, loadFigures, loadResults]);

  // Before there are ballots an answer would tell nothing: nobody needs to be on the roll yet.
  const askHowSheStands = () => askForVoterStatuses(election ? [election] : []);
  useEffect(() => void askHowSheStands(), [election?.status]);

  const load = async () => {
    void askWhetherVerified();
    const ofStatus = told ? [loadFigures(), loadResults()] : [];
    await Promise.all([askHowSheStands(), kept.reload(), paper.reload(), ...ofStatus]);
  };
  useInView(load);
  useTryAgain(kept.error, kept.reload);
  useTryAgain(paper.error, paper.reload);
  useTryAgain(figures.error, loadFigures);
  useTryAgain(results.error, loadResults);
  const inList = useMemo(() => told && [told], [told]);
  useLookAgain(inList, () => {
    forgetElection(id);
    return kept.refresh();
  });

  return {
    election,
    /** The server has answered, and there is no such election. */
    isMissing: kept.data !== null && !election,
    keptAt,
    /** How old `election` is, once it could have changed unseen. */
    outdatedSince: told && kept.error !== null ? toldAt : null,
    failed: kept.error !== null,
    paper: paper.data,
    paperFailed: paper.error !== null,
    paperKeptAt: paper.keptAt,
    /** Null while the answer is on its way. */
    standing: record?.standing ?? null,
    isUnchecked: couldNotCheck(record),
    /** How she stands decides what the page offers first, so it waits for that. */
    isReady: election !== null && (areAllAnswered([election], records) || hasWaited),
    figures: figures.data,
    figuresFailed: figures.error !== null,
    results: results.data,
    resultsFailed: results.error !== null && !isFinalRefusal(results.error),
    ...useRefresh(load),
    /** After an officer's step everything may be different. */
    loadAnew: () => {
      forgetRecent();
      return load();
    },
  };
}
