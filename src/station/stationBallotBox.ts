import {apiClient} from '../core/api/apiClient';
import {currentOwner, isCurrentOwner, type WorkOwner} from '../core/session/WorkOwner';
import type {CastBody} from '../elections';
import {tr} from '../i18n';
import {
  askTwice,
  type BallotBox,
  type CastReceipt,
  notArrivedYet,
  type Outcome,
  readCastResult,
  sentBallots,
} from '../voting';
import '../voting/texts/ballot';
import {readElections, type StationVote} from './records';
import {stationErrorText} from './stationRules';
import {useStationStore} from './stationStore';
import './texts';
import {finishVote} from './stationVote';

const signOutNotices = {
  notCast: 'station.vote.parting.notCast',
  unknown: 'station.vote.parting.unknown',
  recorded: 'station.vote.parting.recorded',
} as const;

/**
 * Casts the ballot that a member marks on the tablet. If no codes come back, the server is asked whether she has voted:
 * she must never be told wrongly that her ballot wasn't cast. The token counts for one ballot only, so a ballot can
 * safely be sent again, which also brings back codes whose response was lost.
 */
export function stationBallotBox(electionId: string): BallotBox {
  const sent = sentBallots();
  /** Why the last cast failed. Null if the server accepted the ballot, but returned no codes. */
  let failure: unknown = null;
  let lastCast: {owner: WorkOwner; vote: StationVote; ballot: CastBody} | null = null;

  async function send(): Promise<CastReceipt> {
    const {vote, ballot} = lastCast!;
    const sentCount = sent.count();
    const receipt = readCastResult(await apiClient.stationVoteCast(electionId, vote.token!, ballot));
    if (!receipt.codes.length && sent.count() === sentCount) failure = null;
    return receipt;
  }

  function finishAsRecorded(receipt: CastReceipt): Outcome {
    finishVote(lastCast?.vote.checkId);
    return {state: 'recorded', receipt: {...receipt, warning: sent.warningFor(receipt.castAt)}};
  }

  async function askForOutcome(sentCount: number): Promise<Outcome> {
    const {owner, vote} = lastCast!;
    const elections = isCurrentOwner(owner)
      ? await apiClient.stationVoteElections(vote.member.id).then(readElections, () => null)
      : null;
    const state = elections?.find(({id}) => id === electionId)?.state;
    let receipt = readCastResult(null);
    const wasAccepted = failure === null;
    if (
      sent.count() === sentCount &&
      elections &&
      state !== 'ready' &&
      !wasAccepted &&
      !sent.areAllRefused()
    ) {
      // The member has voted, or voting is over. Only sending the ballot again, with its token, shows whether it was
      // recorded.
      sent.noteRetry();
      receipt = await send().catch(() => receipt);
    }
    // Another ballot was sent meanwhile, and this answer may be about either.
    if (sent.count() !== sentCount) return {state: 'unknown'};
    if (state === 'voted' || receipt.codes.length) return finishAsRecorded(receipt);
    const areRefused = sent.areAllRefused();
    if (state !== 'ready' && !areRefused) return {state: 'unknown'};
    const message = stationErrorText(failure);
    return {state: 'notCast', message, mayComeLate: !areRefused, ...notArrivedYet(failure)};
  }
  const checkAgain = () => {
    const sentCount = sent.count();
    return askTwice(() => askForOutcome(sentCount), failure);
  };

  async function cast(ballot: CastBody): Promise<Outcome> {
    const {vote} = useStationStore.getState();
    if (!vote?.token) return {state: 'notCast', message: tr('elections.ballot.submitFailed')};
    lastCast = {owner: currentOwner(), vote, ballot};
    sent.add(ballot);
    try {
      const receipt = await send();
      if (receipt.codes.length) return finishAsRecorded(receipt);
    } catch (error) {
      failure = error;
      // Only the first sending notes a refusal. If the ballot is sent again, "token already used" may mean that this
      // very ballot was recorded.
      sent.noteFailure(error);
    }
    return checkAgain();
  }

  return {cast, checkAgain, signOutNotices};
}
