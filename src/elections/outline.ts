import {apiClient} from '../core/api/apiClient';
import {asList, asRecord} from '../core/readers';
import {canSeeLiveTurnout} from './roles';
import {type Figures, readFigures} from './turnout';

/** How many races and candidates an election has and, for those who may see it, the turnout so far. */
export interface ElectionOutline {
  raceCount: number;
  candidateCount: number;
  figures: Figures;
}

export function readOutline(answer: unknown): ElectionOutline {
  const races = asList(asRecord(answer).positions).map(asRecord);
  return {
    raceCount: races.length,
    candidateCount: races.flatMap(({candidates}) => asList(candidates)).length,
    figures: readFigures(answer),
  };
}

export const askForOutline = async (electionId: string, role: string | null | undefined) =>
  readOutline(
    await (canSeeLiveTurnout(role)
      ? apiClient.getVotingStats(electionId)
      : apiClient.getElectionBallotManifest(electionId)),
  );
