import {ApiError, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {askWhetherVoted, type CastBody, hasVotedIn, noteCastBallot, noteSentBallot} from '../../elections';
import {tr} from '../../i18n';
import {expireToken} from '../recheck/grant';
import type {BallotBox, Outcome} from './BallotBox';
import {readCastResult, receiptOf, voterStatusOf} from './castReceipt';
import {askTwice, notArrivedYet, sentBallots} from './sentBallots';
import '../texts/ballot';

const signOutNotices = {
  notCast: 'elections.ballot.parting.notCast',
  unknown: 'elections.ballot.parting.unknown',
  recorded: 'elections.ballot.parting.recorded',
} as const;

/**
 * Casts a member's own ballot. If no receipt codes come back, the server is asked whether a vote is recorded: a ballot
 * can't be cast twice, and no member may be told wrongly that hers was or wasn't cast.
 */
export function memberBallotBox(electionId: string, reAuthToken: string | undefined): BallotBox {
  const owner = currentOwner();
  const sent = sentBallots();
  let failure: unknown = null;

  async function askForOutcome(sentCount: number): Promise<Outcome> {
    // If another member has signed in meanwhile, the server's answer would be about her.
    const status = isCurrentOwner(owner) ? await askWhetherVoted(electionId) : null;
    // Another ballot was sent meanwhile, and this answer may be about either.
    if (sent.count() !== sentCount) return {state: 'unknown'};
    if (status && hasVotedIn(status)) {
      const receipt = receiptOf(status);
      return {state: 'recorded', receipt: {...receipt, warning: sent.warningFor(receipt.castAt)}};
    }
    if (!status && !sent.areAllRefused()) return {state: 'unknown'};
    const needsRecheck = isTokenRefusal(failure);
    if (needsRecheck) expireToken(reAuthToken);
    return {
      state: 'notCast',
      message: messageOf(failure, tr('elections.ballot.submitFailed')),
      needsRecheck,
      mayComeLate: !sent.areAllRefused(),
      ...notArrivedYet(failure),
    };
  }

  const checkAgain = () => {
    const sentCount = sent.count();
    return askTwice(() => askForOutcome(sentCount), failure);
  };

  async function cast(ballot: CastBody): Promise<Outcome> {
    sent.add(ballot);
    if (isCurrentOwner(owner)) noteSentBallot(electionId);
    try {
      const answer = await apiClient.castBallot(electionId, {...ballot, ...(reAuthToken && {reAuthToken})});
      const receipt = readCastResult(answer);
      if (receipt.codes.length) {
        // If another member has signed in before this response, she must not be marked as having voted.
        if (isCurrentOwner(owner)) noteCastBallot(electionId, voterStatusOf(receipt));
        return {state: 'recorded', receipt};
      }
      failure = null;
    } catch (error) {
      failure = error;
      sent.noteFailure(error);
    }
    return checkAgain();
  }

  return {cast, checkAgain, signOutNotices};
}

/** True if the server refused the cast because the checks have expired. */
const isTokenRefusal = (error: unknown) =>
  error instanceof ApiError &&
  [400, 401, 403].includes(error.status) &&
  (/re.?auth|re.?check/i.test(error.code ?? '') || /re-?auth|re-?check.*expired/i.test(error.message));
