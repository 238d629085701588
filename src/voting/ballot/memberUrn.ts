import {ApiError, isRefused, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {now} from '../../core/clock';
import {asRecord} from '../../core/readers';
import {type CastBody, hasVotedIn, holdCastBallot, type VoterStatus} from '../../elections';
import {tr} from '../../i18n';
import {validDate} from '../../i18n/dates';
import {refuseToken} from '../recheck/grant';
import {type CastReceipt, readCastResult, receiptOf} from './castReceipt';
import '../texts/ballot';

/** What became of a ballot that was sent. */
export type Outcome =
  | {state: 'recorded'; receipt: CastReceipt}
  /** Certainly not recorded, and why. */
  | {state: 'notCast'; message: string; needsRecheck?: boolean}
  /** No answer came, nor can it be found out now. */
  | {state: 'unknown'};

/** Where a ballot goes: to the server under the member's name, or by way of a polling station. */
export interface Urn {
  cast: (ballot: CastBody) => Promise<Outcome>;
  /** Asks again after an unknown outcome. */
  lookAgain: () => Promise<Outcome>;
}

interface Sent {
  ballot: string;
  at: number;
  /** The server has said no to it. */
  refused: boolean;
}

/** Phone and server may differ by this much. */
const CLOCKS_DIFFER_MS = 15_000;
/** A ballot whose answer was lost may still be on its way into the urn. */
const ARRIVES_WITHIN_MS = 3000;

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

/**
 * Sends a member's own ballot. After any failure the server is asked whether a vote stands: a ballot can't be cast
 * twice, and nobody must be told that hers wasn't when it was.
 */
export function memberUrn(electionId: string, reAuthToken: string | undefined): Urn {
  const sent: Sent[] = [];
  let failure: unknown = null;

  const recorded = (receipt: CastReceipt, status: VoterStatus): Outcome => {
    holdCastBallot(electionId, status);
    return {state: 'recorded', receipt};
  };

  /** Whether the vote that stands is another one than the ballot just sent, by when it was cast. */
  function isOther(castAt: string | null) {
    const time = validDate(castAt)?.getTime();
    const possible = sent.filter(
      ({refused, at}) => !refused && (time === undefined || at <= time + CLOCKS_DIFFER_MS),
    );
    return possible.at(-1)?.ballot !== sent.at(-1)?.ballot;
  }

  async function whetherVoteStands(): Promise<Outcome> {
    const status: VoterStatus | null = await apiClient.getVoterStatus(electionId).then(
      answer => asRecord(answer),
      error => {
        // She isn't on the roll, so no vote of hers stands.
        if (isRefused(error)) return {};
        return null;
      },
    );
    if (!status) return {state: 'unknown'};
    if (hasVotedIn(status)) {
      const receipt = receiptOf(status);
      return recorded({...receipt, isOther: isOther(receipt.castAt)}, status);
    }
    const needsRecheck = isTokenRefusal(failure);
    if (needsRecheck && reAuthToken) refuseToken(reAuthToken);
    return {
      state: 'notCast',
      message: messageOf(failure, tr('elections.ballot.submitFailed')),
      needsRecheck,
    };
  }

  async function lookAgain(): Promise<Outcome> {
    const outcome = await whetherVoteStands();
    const hadAnswer = failure instanceof ApiError && failure.status > 0;
    if (outcome.state !== 'notCast' || hadAnswer) return outcome;
    await wait(ARRIVES_WITHIN_MS);
    return whetherVoteStands();
  }

  async function cast(ballot: CastBody): Promise<Outcome> {
    const mine: Sent = {ballot: JSON.stringify(ballot), at: now(), refused: false};
    sent.push(mine);
    try {
      const answer = await apiClient.castBallot(electionId, {...ballot, ...(reAuthToken && {reAuthToken})});
      const receipt = readCastResult(answer);
      const positions = receipt.codes.map(({hash, position}) => ({
        title: position ?? undefined,
        voted: true,
        receiptHash: hash,
        castAt: receipt.castAt,
      }));
      return recorded(receipt, {votedAt: receipt.castAt, positions});
    } catch (error) {
      failure = error;
      mine.refused = error instanceof ApiError && error.status >= 400 && error.status < 500;
      return lookAgain();
    }
  }

  return {cast, lookAgain};
}

/** The re-check has run out: it must be done again before this ballot can be cast. */
const isTokenRefusal = (error: unknown) =>
  error instanceof ApiError &&
  [401, 403].includes(error.status) &&
  /re.?auth|re.?check/i.test(error.code ?? '');
