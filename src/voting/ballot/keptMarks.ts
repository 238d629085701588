import {isStillTheirs, type WorkOwner, whoseWork} from '../../core/session/WorkOwner';
import type {BallotMarks} from '../../elections';

let kept: {electionId: string; owner: WorkOwner; marks: BallotMarks} | null = null;

/**
 * Keeps the marks while the member's re-check is done again, because it ran out before her cast. They stay in memory:
 * nothing of a ballot is ever saved on the phone.
 */
export const keepMarks = (electionId: string, marks: BallotMarks) => {
  kept = {electionId, owner: whoseWork(), marks};
};

/** Hands them out once, to the same member and for the same election. */
export function takeMarks(electionId: string): BallotMarks {
  const found = kept;
  kept = null;
  return found?.electionId === electionId && isStillTheirs(found.owner) ? found.marks : {};
}
