import {tr} from '../../i18n';
import {type BallotPaper, candidatesByRace} from '../ballotPaper';
import type {Candidate} from '../records';
import '../texts/elections';

/** One race as an election's page lists it. */
export interface Race {
  id: string;
  title: string;
  seats: number;
  candidates: Candidate[];
}

/** Returns the races that have candidates, in the board's order. Candidates whose race isn't known come last. */
export function racesOf({positions, candidates}: BallotPaper): Race[] {
  const byRace = candidatesByRace(candidates);
  const listed = positions.flatMap(({id, title, seats}) => {
    const inRace = byRace.get(id);
    byRace.delete(id);
    if (!inRace) return [];
    return {
      id,
      title: title || tr('elections.candidates'),
      seats: Math.max(1, Number(seats) || 1),
      candidates: inRace,
    };
  });
  const others = [...byRace].map(([id, inRace]) => ({
    id,
    title: tr('elections.candidates'),
    seats: 1,
    candidates: inRace,
  }));
  return [...listed, ...others];
}
