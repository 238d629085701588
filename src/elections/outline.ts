import {apiClient} from '../core/api/apiClient';
import {asRecord} from '../core/readers';
import type {ElectionOutline} from './records';
import {canSeeLiveTurnout} from './roles';

/** The races and candidates, for officers together with the turnout so far. */
export const fetchElectionOutline = async (
  electionId: string,
  role: string | null | undefined,
): Promise<ElectionOutline> =>
  asRecord(
    await (canSeeLiveTurnout(role)
      ? apiClient.getVotingStats(electionId)
      : apiClient.getElectionBallotManifest(electionId)),
  );
