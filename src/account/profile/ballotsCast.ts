import {useInView} from '../../core/asking/useInView';
import {useOwnElections, useVoterRecords} from '../../elections';

/** In how many elections the member has voted; null until it's told. */
export type BallotsCast = number | 'unknown' | null;

/** Elections whose roll she isn't on don't count; one that couldn't be checked is no zero. */
export function useBallotsCast(): BallotsCast {
  const {elections, isAnswered, isPart, failed, reload} = useOwnElections();
  const records = useVoterRecords();
  useInView(reload);
  if (!elections || !isAnswered || isPart) return failed ? 'unknown' : null;
  const standings = elections.map(({id}) => records[id]?.standing);
  return standings.includes('unknown') ? 'unknown' : standings.filter(one => one === 'voted').length;
}
