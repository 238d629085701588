import type {UserProfile} from '../../core/session/UserProfile';
import {appCanCast} from '../ballotRules';
import type {Election} from '../records';
import {isVerifiedToVote} from '../verifiedToVote';
import type {Participation} from '../voterStatuses';

/** The button that an election's page offers the member. "cannotCast" explains why there is none; null shows nothing. */
export type VoteOffer = 'vote' | 'verify' | 'receipt' | 'cannotCast' | null;

export function voteOffer(
  election: Election,
  participation: Participation | null,
  user: UserProfile | null,
): VoteOffer {
  if (participation === 'voted') return 'receipt';
  if (election.status !== 'VOTING_OPEN' || participation === 'unknown' || !participation) return null;
  if (!appCanCast(election)) return 'cannotCast';
  return isVerifiedToVote(user) ? 'vote' : 'verify';
}
