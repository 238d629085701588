import {apiClient} from '../core/api/apiClient';
import {asRecord, asText} from '../core/readers';
import {switchToOfficer} from '../core/session/officersTablet';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {beginMemberCheck} from '../identity';
import type {StationMemberHit} from './records';
import type {StationConfirmation} from './stationRules';
import {useStationStore} from './stationStore';

/**
 * Starts a member's identity check on the tablet, and returns the id of its session. Returns null if the officer has
 * left the page or signed out meanwhile.
 */
export async function startCheck(
  member: StationMemberHit,
  confirmation: StationConfirmation,
  inFront = () => true,
) {
  const owner = currentOwner();
  const sessionId = asText(asRecord(await apiClient.stationStart(member.id, confirmation)).id);
  if (!sessionId) throw new Error('Quillmere did not start the check. Try again.');
  if (!isCurrentOwner(owner) || !inFront()) return null;
  beginMemberCheck(sessionId);
  useStationStore.getState().setCheck(member, sessionId);
  return sessionId;
}

/** Ends the member's check. The officer's own identity check comes back as it was. */
export function endCheck() {
  switchToOfficer();
  useStationStore.getState().setCheck(null, null);
}
