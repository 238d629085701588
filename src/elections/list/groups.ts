import {containsWords} from '../../core/containsWords';
import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {statusOf} from '../statuses';
import type {VoterRecords} from '../voterStatuses';

const isOpen = ({status}: Election) => status === 'VOTING_OPEN';

/** Returns the open elections in which the member hasn't voted yet. */
export const electionsToVote = (elections: readonly Election[], records: VoterRecords) =>
  elections.filter(election => isOpen(election) && records[election.id]?.participation === 'notVoted');

/** Returns the elections whose title or organisation contains every word of the search. */
export function search(elections: readonly Election[], query: string) {
  return elections.filter(({title, organization}) =>
    [title, organization?.name].some(text => containsWords(text ?? '', query)),
  );
}

/**
 * Groups elections for the list. Those in which the member can still vote come first, then the next to open or close.
 * Closed ones start with the latest.
 */
export function groupElections(elections: readonly Election[], records: VoterRecords) {
  const inGroup = (group: string) => elections.filter(({status}) => statusOf(status).group === group);
  const toVote = new Set(electionsToVote(elections, records));
  const soonest = by<Election>(
    election => (toVote.has(election) ? 0 : 1),
    election => (isOpen(election) ? closesAt(election) : opensAt(election)),
  );
  return {
    open: inGroup('open').sort(soonest),
    coming: inGroup('upcoming').sort(soonest),
    closed: inGroup('closed').sort(by(election => -opensAt(election, 0))),
  };
}
