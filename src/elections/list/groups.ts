import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {statusOf} from '../statuses';
import type {VoterRecords} from '../voterStatuses';

const isOpen = ({status}: Election) => status === 'VOTING_OPEN';

/** Open elections in which the member's ballot is still to be cast. */
export const waitingFor = (elections: readonly Election[], records: VoterRecords) =>
  elections.filter(election => isOpen(election) && records[election.id]?.standing === 'notVoted');

/** Those whose title or organisation has the words that she looks for. */
export function search(elections: readonly Election[], query: string) {
  const wanted = query.trim().toLowerCase();
  return elections.filter(({title, organization}) =>
    [title, organization?.name].some(text => text?.toLowerCase().includes(wanted)),
  );
}

/** The ballots that wait for her first, then what opens or closes next; of the closed ones the latest first. */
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
