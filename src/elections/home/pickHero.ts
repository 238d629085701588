import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {COMING_STATUSES} from '../statuses';
import type {Participation, VoterRecords} from '../voterStatuses';

/**
 * The order of open elections. "Unknown" counts like "not voted": a failed request mustn't hide an election that closes
 * today.
 */
const PRIORITY: Record<Participation, number> = {notVoted: 0, unknown: 0, voted: 2, notOnRoll: 3};
/**
 * While an election's voter status is loading, it comes after those in which the member can vote: home shows one of
 * these without waiting.
 */
const PRIORITY_WITHOUT_ANSWER = 1;

/** Returns the elections that are still to open, the soonest first. */
export const comingElections = (elections: readonly Election[]) =>
  elections.filter(({status}) => COMING_STATUSES.includes(status ?? '')).sort(by(opensAt));

/** Returns the one election that matters to the member now. */
export function pickHero(elections: readonly Election[], records: VoterRecords): Election | null {
  const priorityOf = ({id}: Election) =>
    records[id] ? PRIORITY[records[id].participation] : PRIORITY_WITHOUT_ANSWER;
  const open = elections.filter(({status}) => status === 'VOTING_OPEN').sort(by(priorityOf, closesAt));
  return open[0] ?? comingElections(elections)[0] ?? null;
}
