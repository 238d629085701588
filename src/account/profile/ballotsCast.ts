import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useOwnElections, useVoterRecords} from '../../elections';

/** In how many elections the member has voted; null while that is loading. */
export type BallotsCast = number | 'unknown' | null;

/** Returns 'unknown' if one of the elections couldn't be checked, because the number would be too low. */
export function useBallotsCast(): BallotsCast {
  const {elections, isAnswered, isPart, failed, reload} = useOwnElections();
  const records = useVoterRecords();
  useRefreshOnFocus(reload);
  if (!elections || !isAnswered || isPart) return failed ? 'unknown' : null;
  const participations = elections.map(({id}) => records[id]?.participation);
  return participations.includes('unknown')
    ? 'unknown'
    : participations.filter(participation => participation === 'voted').length;
}
