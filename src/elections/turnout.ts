import {asNumber, asRecord} from '../core/readers';

/** How many could vote and how many did; null for what the server doesn't send. */
export interface Figures {
  eligible: number | null;
  voted: number | null;
  turnoutPercent: number | null;
}

/**
 * Reads the turnout from either answer of the server: the one for officers, or the one that every member gets once
 * voting has closed.
 */
export function readFigures(answer: unknown): Figures {
  const figures = asRecord(answer);
  return {
    eligible: asNumber(figures.totalEligibleVoters ?? figures.eligible),
    voted: asNumber(figures.uniqueVotersCast ?? figures.voted),
    turnoutPercent: asNumber(figures.turnoutPercentage ?? figures.turnoutPercent),
  };
}
