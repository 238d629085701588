import {apiClient} from '../core/api/apiClient';
import {asRecord, asText} from '../core/readers';
import {switchToMember, switchToOfficer} from '../core/session/officersTablet';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {tr} from '../i18n';
import type {StationElectionOption, StationMemberHit, StationVote} from './records';
import type {StationConfirmation} from './stationRules';
import {useStationStore} from './stationStore';

const store = () => useStationStore.getState();

/** Starts a member's vote. Returns null if the officer has left the page or signed out meanwhile. */
export async function openVote(
  member: StationMemberHit,
  option: StationElectionOption,
  confirmation: StationConfirmation,
  inFront = () => true,
): Promise<StationVote | null> {
  const owner = currentOwner();
  const answer = asRecord(
    await apiClient.stationVoteOpen({memberId: member.id, electionId: option.id, confirmation}),
  );
  const checkId = asText(answer.checkId);
  if (!checkId) throw new Error(tr('common.errorRetry'));
  if (!isCurrentOwner(owner) || !inFront()) return null;
  const vote: StationVote = {
    checkId,
    member,
    electionId: option.id,
    electionTitle: asText(asRecord(answer.election).title) || option.title,
    needsFace: answer.needsFace === true,
    needsDocument: answer.needsDocument === true,
    facePassed: false,
    documentPassed: false,
    token: null,
  };
  switchToMember();
  store().setVote(vote);
  return vote;
}

/**
 * Changes the vote with this `checkId`. Returns null if that vote has ended: a late response must not change the next
 * member's vote.
 */
export function updateVote(checkId: string, changes: Partial<StationVote>): StationVote | null {
  if (store().vote?.checkId !== checkId) return null;
  store().patchVote(changes);
  return store().vote;
}

/** Returns the vote with the token that lets the member cast her ballot. */
export async function handOver(): Promise<StationVote | null> {
  const {vote} = store();
  const token = vote && asText(asRecord(await apiClient.stationVoteHandover(vote.checkId)).token);
  if (!token) throw new Error(tr('common.errorRetry'));
  return updateVote(vote.checkId, {token});
}

/** Cancels the vote on the tablet at once, then on the server. If that fails, the vote expires there by itself. */
export async function cancelVote() {
  const {vote} = store();
  if (!vote) return;
  finishVote(vote.checkId);
  await apiClient.stationVoteCancel(vote.checkId).catch(() => {});
}

/** Ends a vote, unless the next member's is already open. */
export function finishVote(checkId: string | undefined) {
  if (store().vote?.checkId !== checkId) return;
  switchToOfficer();
  store().setVote(null);
}
