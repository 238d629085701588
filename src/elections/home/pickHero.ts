import {by, closesAt, opensAt} from '../order';
import type {Election} from '../records';
import type {Standing, VoterRecords} from '../voterStatuses';

const COMING = ['PUBLISHED', 'REGISTRATION_OPEN', 'REGISTRATION_CLOSED'];

/** Her own open ballot comes first; an election without her comes last, though it may close sooner. */
const TURN: Record<Standing, number> = {notVoted: 0, unknown: 1, voted: 2, notOnRoll: 3};

export const standingIn = (records: VoterRecords, {id}: Pick<Election, 'id'>) =>
  records[id]?.standing ?? 'unknown';

/** The soonest first. */
export const comingElections = (elections: readonly Election[]) =>
  elections.filter(({status}) => COMING.includes(status ?? '')).sort(by(opensAt));

/** The one election that matters to the member now. */
export function pickHero(elections: readonly Election[], records: VoterRecords): Election | null {
  const turnOf = (election: Election) => TURN[standingIn(records, election)];
  const open = elections.filter(({status}) => status === 'VOTING_OPEN').sort(by(turnOf, closesAt));
  return open[0] ?? comingElections(elections)[0] ?? null;
}
