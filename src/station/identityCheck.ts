import {apiClient} from '../core/api/apiClient';
import {asRecord, asText} from '../core/readers';
import {switchToOfficer} from '../core/session/createStoreUntil';
import {currentOwner, isCurrentOwner} from '../core/session/WorkOwner';
import {beginMemberCheck} from '../identity';
import type {StationMemberHit} from './records';
import type {StationConfirmation} from './stationRules';
import {useStationStore} from './stationStore';

/**
 * Opens a verification session for a member, on the tablet's identity screens. Returns null if the officer has moved
 * on.
 */
export async function startCheck(
  member: StationMemberHit,
  confirmation: StationConfirmation,
  isAwaited = () => true,
) {
  const owner = currentOwner();
  const sessionId = asText(asRecord(await apiClient.stationStart(member.id, confirmation)).id);
  if (!sessionId) throw new Error('Quillmere did not start the check. Try again.');
  if (!isCurrentOwner(owner) || !isAwaited()) return null;
  beginMemberCheck(sessionId);
  useStationStore.getState().setCheck(member, sessionId);
  return sessionId;
}

/** Ends the member's check. The officer's own identity check comes back as it was. */
export function endCheck() {
  switchToOfficer();
  useStationStore.getState().setCheck(null, null);
}
