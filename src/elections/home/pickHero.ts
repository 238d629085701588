import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {COMING_STATUSES} from '../statuses';
import type {Participation, VoterRecords} from '../voterStatuses';

/**
 * The order of open elections. One that couldn't be checked, or isn't checked yet, doesn't take the place of one in which
 * the member can vote: the list of needs has a row for each.
 */
const PRIORITY: Record<Participation, number> = {notVoted: 0, unknown: 1, voted: 2, notOnRoll: 3};

/** Returns the elections that are still to open, the soonest first. */
export const comingElections = (elections: readonly Election[]) =>
  elections.filter(({status}) => COMING_STATUSES.includes(status ?? '')).sort(by(opensAt));

/** Returns the one election that matters to the member now. */
export function pickHero(elections: readonly Election[], records: VoterRecords): Election | null {
  const priorityOf = ({id}: Election) => PRIORITY[records[id]?.participation ?? 'unknown'];
  const open = elections.filter(({status}) => status === 'VOTING_OPEN').sort(by(priorityOf, closesAt));
  return open[0] ?? comingElections(elections)[0] ?? null;
}
