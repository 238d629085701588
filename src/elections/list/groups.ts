import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {statusOf} from '../statuses';
import type {VoterRecords} from '../voterStatuses';

const isOpen = ({status}: Election) => status === 'VOTING_OPEN';

/** Open elections in which the member's ballot is still to be cast. */
export const waitingFor = (elections: readonly Election[], records: VoterRecords) =>
  elections.filter(election => isOpen(election) && records[election.id]?.participation === 'notVoted');

/** Returns the elections whose title or organisation contains the search text. */
export function search(elections: readonly Election[], query: string) {
  const wanted = query.trim().toLowerCase();
  return elections.filter(({title, organization}) =>
    [title, organization?.name].some(text => text?.toLowerCase().includes(wanted)),
  );
}

/**
 * Groups elections for the list. Those that wait for the member's vote come first, then the next to open or close.
 * Closed ones start with the latest.
 */
export function groupElections(elections: readonly Election[], records: VoterRecords) {
  const inGroup = (group: string) => elections.filter(({status}) => statusOf(status).group === group);
  const waiting = new Set(waitingFor(elections, records));
  const soonest = by<Election>(
    election => (waiting.has(election) ? 0 : 1),
    election => (isOpen(election) ? closesAt(election) : opensAt(election)),
  );
  return {
    open: inGroup('open').sort(soonest),
    coming: inGroup('upcoming').sort(soonest),
    closed: inGroup('closed').sort(by(election => -opensAt(election, 0))),
  };
}
