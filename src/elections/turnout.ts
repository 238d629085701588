import {asNumber, asRecord} from '../core/readers';

/** Who could vote and who did; null for what the server doesn't tell. */
export interface Figures {
  eligible: number | null;
  voted: number | null;
  turnout: number | null;
}

/** As officers get them at any time, or as every member does when voting has closed. */
export function readFigures(answer: unknown): Figures {
  const told = asRecord(answer);
  return {
    eligible: asNumber(told.totalEligibleVoters ?? told.eligible),
    voted: asNumber(told.uniqueVotersCast ?? told.voted),
    turnout: asNumber(told.turnoutPercentage ?? told.turnoutPercent),
  };
}
