import {apiClient} from '../core/api/apiClient';
import {asRecord, asText} from '../core/readers';
import {turnToMember, turnToOfficer} from '../core/session/createUntil';
import {isStillTheirs, whoseWork} from '../core/session/WorkOwner';
import {tr} from '../i18n';
import type {StationElectionOption, StationMemberHit, StationVote} from './records';
import type {StationConfirmation} from './stationRules';
import {useStationStore} from './stationStore';

const store = () => useStationStore.getState();

/** Begins a member's way to one ballot; null when the officer has gone on to somebody else meanwhile. */
export async function openVote(
  member: StationMemberHit,
  option: StationElectionOption,
  confirmation: StationConfirmation,
  isAwaited = () => true,
): Promise<StationVote | null> {
  const owner = whoseWork();
  const answer = asRecord(
    await apiClient.stationVoteOpen({memberId: member.id, electionId: option.id, confirmation}),
  );
  const checkId = asText(answer.checkId);
  if (!checkId) throw new Error(tr('common.errorRetry'));
  if (!isStillTheirs(owner) || !isAwaited()) return null;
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
  turnToMember();
  store().setVote(vote);
  return vote;
}

/** Takes an answer for the vote in which it was asked, and for no later one. */
export function noteInVote(checkId: string, changes: Partial<StationVote>): StationVote | null {
  if (store().vote?.checkId !== checkId) return null;
  store().patchVote(changes);
  return store().vote;
}

/** Gives the vote with the token by which the member can cast her ballot. */
export async function handOver(): Promise<StationVote | null> {
  const {vote} = store();
  const token = vote && asText(asRecord(await apiClient.stationVoteHandover(vote.checkId)).token);
  if (!token) throw new Error(tr('common.errorRetry'));
  return noteInVote(vote.checkId, {token});
}

/** The tablet forgets the vote at once; the server is told, and forgets it by itself when it can't be. */
export async function stopVote() {
  const {vote} = store();
  if (!vote) return;
  finishVote(vote.checkId);
  await apiClient.stationVoteCancel(vote.checkId).catch(() => {});
}

/** A vote that ends late leaves the next member's alone. */
export function finishVote(checkId: string | undefined) {
  if (store().vote?.checkId !== checkId) return;
  turnToOfficer();
  store().setVote(null);
}
