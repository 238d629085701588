import {createStoreUntil} from '../../core/session/createStoreUntil';
import type {BallotMarks} from '../../elections';

/** A voter's marks, and the race where she was. */
interface Kept {
  marks: BallotMarks;
  raceIndex: number;
}

/** Set aside while an officer's tablet serves a member: she must not find the officer's marks on her ballot. */
const keptMarksStore = createStoreUntil<{kept: (Kept & {electionId: string}) | null}>('nextPerson')(() => ({
  kept: null,
}));

/**
 * Keeps the marks while the member repeats her checks, because they expired before the cast. The marks stay in memory:
 * nothing of a ballot is ever saved on the phone.
 */
export const keepMarks = (electionId: string, {marks, raceIndex}: Kept) =>
  keptMarksStore.setState({kept: {electionId, marks, raceIndex}});

export const areMarksKept = (electionId: string) => keptMarksStore.getState().kept?.electionId === electionId;

/** Returns the kept marks once, and for the same election only. */
export function takeMarks(electionId: string): Kept {
  const {kept} = keptMarksStore.getState();
  keptMarksStore.setState({kept: null});
  return kept?.electionId === electionId ? kept : {marks: {}, raceIndex: 0};
}
