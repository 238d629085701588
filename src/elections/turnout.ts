import {asNumber, asRecord} from '../core/readers';

/** How many could vote and how many did; null for what the server doesn't send. */
export interface Figures {
  eligible: number | null;
  voted: number | null;
  turnoutPercent: number | null;
}

/** Reads both answers: the one for officers, and the one for every member once voting has closed. */
export function readFigures(answer: unknown): Figures {
  const figures = asRecord(answer);
  return {
    eligible: asNumber(figures.totalEligibleVoters ?? figures.eligible),
    voted: asNumber(figures.uniqueVotersCast ?? figures.voted),
    turnoutPercent: asNumber(figures.turnoutPercentage ?? figures.turnoutPercent),
  };
}
