import {ApiError, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isStillTheirs, whoseWork} from '../../core/session/WorkOwner';
import {askWhetherVoted, type CastBody, hasVotedIn, holdCastBallot, holdSentBallot} from '../../elections';
import {tr} from '../../i18n';
import {refuseToken} from '../recheck/grant';
import {readCastResult, receiptOf, statusOf} from './castReceipt';
import {lookTwice, notArrivedYet, sentBallots} from './sentBallots';
import type {Outcome, Urn} from './Urn';
import '../texts/ballot';

const partingWords = {
  notCast: 'elections.ballot.parting.notCast',
  unknown: 'elections.ballot.parting.unknown',
  recorded: 'elections.ballot.parting.recorded',
} as const;

/**
 * Sends a member's own ballot. Unless its codes come back, the server is asked whether a vote stands: a ballot can't be
 * cast twice, and nobody must be told that hers wasn't when it was, or was when it wasn't.
 */
export function memberUrn(electionId: string, reAuthToken: string | undefined): Urn {
  const owner = whoseWork();
  const sent = sentBallots();
  let failure: unknown = null;

  async function whetherVoteStands(count: number): Promise<Outcome> {
    // After her session the answer would be of whoever is signed in then.
    const status = isStillTheirs(owner) ? await askWhetherVoted(electionId) : null;
    if (sent.count() !== count) return {state: 'unknown'};
    if (status && hasVotedIn(status)) {
      const receipt = receiptOf(status);
      return {state: 'recorded', receipt: {...receipt, doubt: sent.doubtOf(receipt.castAt)}};
    }
    if (!status && !sent.areAllRefused()) return {state: 'unknown'};
    const needsRecheck = isTokenRefusal(failure);
    if (needsRecheck && reAuthToken) refuseToken(reAuthToken);
    return {
      state: 'notCast',
      message: messageOf(failure, tr('elections.ballot.submitFailed')),
      needsRecheck,
      mayComeLate: !sent.areAllRefused(),
      ...notArrivedYet(failure),
    };
  }

  const lookAgain = () => {
    const count = sent.count();
    return lookTwice(() => whetherVoteStands(count), failure);
  };

  async function cast(ballot: CastBody): Promise<Outcome> {
    sent.add(ballot);
    if (isStillTheirs(owner)) holdSentBallot(electionId);
    try {
      const answer = await apiClient.castBallot(electionId, {...ballot, ...(reAuthToken && {reAuthToken})});
      const receipt = readCastResult(answer);
      if (receipt.codes.length) {
        // An answer may come after the phone has gone on to another member, who still has her vote.
        if (isStillTheirs(owner)) holdCastBallot(electionId, statusOf(receipt));
        return {state: 'recorded', receipt};
      }
      failure = null;
    } catch (error) {
      failure = error;
      sent.noteFailure(error);
    }
    return lookAgain();
  }

  return {cast, lookAgain, partingWords};
}

/** The re-check has run out: it must be done again before this ballot can be cast. */
const isTokenRefusal = (error: unknown) =>
  error instanceof ApiError &&
  [400, 401, 403].includes(error.status) &&
  (/re.?auth|re.?check/i.test(error.code ?? '') || /re-?auth|re-?check.*expired/i.test(error.message));
