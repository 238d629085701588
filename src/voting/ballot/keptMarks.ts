import {createUntil} from '../../core/session/createUntil';
import type {BallotMarks} from '../../elections';

/** Her marks, and the race at which she was. */
interface Kept {
  marks: BallotMarks;
  at: number;
}

/** An officer's own never lie on the ballot of a member who votes on her tablet. */
const ballot = createUntil<{kept: (Kept & {electionId: string}) | null}>('nextPerson')(() => ({kept: null}));

/**
 * Keeps the marks while the member's re-check is done again, because it runs out before her cast. They stay in memory:
 * nothing of a ballot is ever saved on the phone.
 */
export const keepMarks = (electionId: string, {marks, at}: Kept) =>
  ballot.setState({kept: {electionId, marks, at}});

export const areMarksKept = (electionId: string) => ballot.getState().kept?.electionId === electionId;

/** Hands them out once, for the same election. */
export function takeMarks(electionId: string): Kept {
  const {kept} = ballot.getState();
  ballot.setState({kept: null});
  return kept?.electionId === electionId ? kept : {marks: {}, at: 0};
}
