import {initialsOfName} from '../core/initials';
import type {Candidate} from './records';

function ballotNumberOf({ballotNumber, candidateNumber}: Partial<Candidate>) {
  const given = ballotNumber ?? candidateNumber;
  const number = given == null ? Number.NaN : Number(given);
  return Number.isFinite(number) ? number : null;
}

/** The order of the ballot paper; those without a number come last, as the server gave them. */
export function byBallotNumber(one: Partial<Candidate>, other: Partial<Candidate>) {
  const [first, second] = [ballotNumberOf(one), ballotNumberOf(other)];
  if (first !== null && second !== null) return first - second;
  return Number(first === null) - Number(second === null);
}

/** For the circle of a candidate without a photo. */
export const initialsOf = (name: string | null | undefined) => initialsOfName(name, 'QM');
