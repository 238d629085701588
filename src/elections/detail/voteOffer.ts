import type {UserProfile} from '../../core/session/UserProfile';
import {appCanCast} from '../ballotRules';
import {canOpenBallot} from '../canOpenBallot';
import type {Election} from '../records';
import type {Standing} from '../voterStatuses';

/** What an election's page offers the member: the vote, what it still needs, or her receipt. */
export type VoteOffer = 'vote' | 'verify' | 'receipt' | 'cannotCast' | null;

export function voteOffer(
  election: Election,
  standing: Standing | null,
  user: UserProfile | null,
): VoteOffer {
  if (standing === 'voted') return 'receipt';
  if (election.status !== 'VOTING_OPEN' || standing === 'unknown' || !standing) return null;
  if (!appCanCast(election)) return 'cannotCast';
  return canOpenBallot(user) ? 'vote' : 'verify';
}
