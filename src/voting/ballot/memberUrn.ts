import {ApiError, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {isStillTheirs, whoseWork} from '../../core/session/WorkOwner';
import {
  type CastBody,
  hasVotedIn,
  holdCastBallot,
  holdSentBallot,
  readVoterStatus,
  type VoterStatus,
} from '../../elections';
import {tr} from '../../i18n';
import {refuseToken} from '../recheck/grant';
import {type CastReceipt, readCastResult, receiptOf} from './castReceipt';
import {lookTwice, notArrivedYet, sentBallots} from './sentBallots';
import type {Outcome, Urn} from './Urn';
import '../texts/ballot';

const partingWords = {
  notCast: 'elections.ballot.parting.notCast',
  unknown: 'elections.ballot.parting.unknown',
  recorded: 'elections.ballot.parting.recorded',
} as const;

/**
 * Sends a member's own ballot. After any failure the server is asked whether a vote stands: a ballot can't be cast
 * twice, and nobody must be told that hers wasn't when it was.
 */
export function memberUrn(electionId: string, reAuthToken: string | undefined): Urn {
  const owner = whoseWork();
  const sent = sentBallots();
  let failure: unknown = null;

  const recorded = (receipt: CastReceipt, status: VoterStatus): Outcome => {
    // An answer may come after the phone has gone on to another member, who still has her vote.
    if (isStillTheirs(owner)) holdCastBallot(electionId, status);
    return {state: 'recorded', receipt};
  };

  async function whetherVoteStands(count: number): Promise<Outcome> {
    // After her session the answer would be of whoever is signed in then.
    const status: VoterStatus | null = isStillTheirs(owner)
      ? await apiClient.getVoterStatus(electionId).then(readVoterStatus, () => null)
      : null;
    if (sent.count() !== count) return {state: 'unknown'};
    if (status && hasVotedIn(status)) {
      const receipt = receiptOf(status);
      return recorded({...receipt, doubt: sent.doubtOf(receipt.castAt)}, status);
    }
    if (!sent.areAllRefused() && isStillTheirs(owner)) holdSentBallot(electionId);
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
    try {
      const answer = await apiClient.castBallot(electionId, {...ballot, ...(reAuthToken && {reAuthToken})});
      const receipt = readCastResult(answer);
      const castAt = receipt.castAt ?? undefined;
      const positions = receipt.codes.map(({hash, position}) => ({
        title: position ?? undefined,
        voted: true,
        receiptHash: hash,
        castAt,
      }));
      return recorded(receipt, {votedAt: castAt, positions});
    } catch (error) {
      failure = error;
      sent.noteFailure(error);
      return lookAgain();
    }
  }

  return {cast, lookAgain, partingWords};
}

/** The re-check has run out: it must be done again before this ballot can be cast. */
const isTokenRefusal = (error: unknown) =>
  error instanceof ApiError &&
  [401, 403].includes(error.status) &&
  /re.?auth|re.?check/i.test(error.code ?? '');
