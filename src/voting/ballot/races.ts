import {
  type BallotMarks,
  type BallotPaper,
  type Candidate,
  candidatesByRace,
  type Election,
  type Position,
} from '../../elections';
import {tr} from '../../i18n';
import '../texts/ballot';

/** One race of the ballot, with the limits that its position sets. */
export interface BallotRace extends Position {
  title: string;
  candidates: Candidate[];
}

/**
 * Returns the races in the board's order. If no position has candidates, the races are made from the candidates alone.
 */
export function ballotRaces({positions, candidates}: BallotPaper, election: Election): BallotRace[] {
  const byRace = candidatesByRace(candidates);
  const races = positions.flatMap(position => {
    const inRace = byRace.get(position.id);
    return inRace ? {...position, title: position.title ?? '', candidates: inRace} : [];
  });
  if (races.length) return races;

  const title = election.title || tr('elections.ballot.vote');
  if (!byRace.size) return [{id: 'default', title, candidates: []}];
  // On the ballot, races whose id is a whole number come first, in ascending order. Turning the map into an object
  // sorts them like this.
  return Object.entries(Object.fromEntries(byRace)).map(([id, inRace]) => ({
    id,
    title,
    candidates: inRace,
  }));
}

/**
 * Returns the marks without those for candidates who have left the ballot: the voter could neither see nor remove them.
 */
export const marksOnPaper = (marks: BallotMarks, races: readonly BallotRace[]): BallotMarks =>
  Object.fromEntries(
    races.map(({id, candidates}) => {
      const onPaper = new Set(candidates.map(candidate => candidate.id));
      return [id, (marks[id] ?? []).filter(marked => onPaper.has(marked))];
    }),
  );
