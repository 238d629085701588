import {isStillTheirs, type WorkOwner, whoseWork} from '../../core/session/WorkOwner';
import type {BallotMarks} from '../../elections';

/** Her marks, and the race at which she was. */
interface Kept {
  marks: BallotMarks;
  at: number;
}

let kept: (Kept & {electionId: string; owner: WorkOwner}) | null = null;

/**
 * Keeps the marks while the member's re-check is done again, because it runs out before her cast. They stay in memory:
 * nothing of a ballot is ever saved on the phone.
 */
export const keepMarks = (electionId: string, {marks, at}: Kept) => {
  kept = {electionId, owner: whoseWork(), marks, at};
};

export const areMarksKept = (electionId: string) =>
  kept?.electionId === electionId && isStillTheirs(kept.owner);

/** Hands them out once, to the same member and for the same election. */
export function takeMarks(electionId: string): Kept {
  const found = areMarksKept(electionId) ? kept : null;
  kept = null;
  return found ?? {marks: {}, at: 0};
}
