import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import {COMING_STATUSES} from '../statuses';
import type {Standing, VoterRecords} from '../voterStatuses';

/**
 * Her own open ballot comes first, and so does one that may be hers: a lost answer mustn't hide the election that closes
 * today. An election without her comes last, though it may close sooner.
 */
const TURN: Record<Standing, number> = {notVoted: 0, unknown: 0, voted: 2, notOnRoll: 3};
/** What is known is shown at once, and waits for no answer that is still on its way. */
const NOT_ANSWERED = 1;

/** The soonest first. */
export const comingElections = (elections: readonly Election[]) =>
  elections.filter(({status}) => COMING_STATUSES.includes(status ?? '')).sort(by(opensAt));

/** The one election that matters to the member now. */
export function pickHero(elections: readonly Election[], records: VoterRecords): Election | null {
  const turnOf = ({id}: Election) => (records[id] ? TURN[records[id].standing] : NOT_ANSWERED);
  const open = elections.filter(({status}) => status === 'VOTING_OPEN').sort(by(turnOf, closesAt));
  return open[0] ?? comingElections(elections)[0] ?? null;
}
