import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffect, useState} from 'react';
import {ApiError, isRefused} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useKept} from '../../core/asking/useKept';
import {useRemote} from '../../core/asking/useRemote';
import {useAuthStore} from '../../core/session/session';
import {askForBallotPaper, readBallotPaper} from '../ballotPaper';
import {readElection} from '../readElections';
import type {Election} from '../records';
import {canSeeLiveTurnout} from '../roles';
import {TURNOUT_STATUSES} from '../statuses';
import {askForVoterStatus, useVoterRecords} from '../voterStatuses';
import {readResults} from './results';
import {type Figures, readFigures} from './turnout';

export const RESULT_STATUSES: readonly string[] = [
  'RESULTS_ANNOUNCED',
  'DISPUTE_PERIOD',
  'CERTIFIED',
  'ARCHIVED',
];

async function askForElection(id: string) {
  try {
    return await apiClient.getElectionDetail(id);
  } catch (error) {
    // "There is none" is an answer, and trying again won't change it.
    if (error instanceof ApiError && error.status === 404) return null;
    throw error;
  }
}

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

const askForResults = async ({id, status}: Election) =>
  RESULT_STATUSES.includes(status ?? '') ? readResults(await apiClient.getElectionResults(id)) : [];

/** All that an election's page shows. Its parts come by themselves; those that fail leave what was there. */
export function useElection(id: string) {
  const kept = useKept(
    `election.${id}`,
    () => askForElection(id),
    answer => ({election: readElection(answer)}),
  );
  const paper = useKept(`ballotPaper.${id}`, () => askForBallotPaper(id), readBallotPaper);
  const election = kept.data?.election ?? null;
  const figures = useRemote(async () => election && askForFigures(election));
  const results = useRemote(async () => (election ? askForResults(election) : []));
  const record = useVoterRecords()[id];
  const [refreshing, setRefreshing] = useState(false);

  const [reloads] = useState([kept.reload, paper.reload]);
  const load = useCallback(
    () => Promise.all([askForVoterStatus(id), ...reloads.map(reload => reload())]),
    [id, reloads],
  );
  useFocusEffect(useCallback(() => void load(), [load]));

  // Both depend on where the election stands, so they are asked for whenever that has been told.
  const {data, keptAt} = kept;
  const [loadFigures, loadResults] = [figures.reload, results.refresh];
  useEffect(() => {
    if (!data?.election || keptAt !== null) return;
    void loadFigures();
    void loadResults();
  }, [data, keptAt, loadFigures, loadResults]);

  return {
    election,
    /** The server has answered, and there is no such election. */
    isMissing: kept.data !== null && !election,
    keptAt,
    failed: kept.error !== null,
    paper: paper.data,
    paperFailed: paper.error !== null,
    standing: record?.standing,
    figures: figures.data,
    figuresFailed: figures.error !== null,
    results: results.data ?? [],
    refreshing,
    load,
    refresh: async () => {
      setRefreshing(true);
      await load();
      setRefreshing(false);
    },
  };
}
