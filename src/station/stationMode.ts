import {startQueue} from '../core/queue/jobQueue';
import {setStationSigner, stationKeyModule} from '../core/signing/appKey';
import {saveEnrolment} from './enrolment';
import {endCheck} from './identityCheck';
import type {StationEnrolment} from './records';
import {useStationStore} from './stationStore';
import {cancelVote} from './stationVote';

const store = () => useStationStore.getState();

/** Opens station mode: the station's key signs requests instead of the officer's own. */
export function openStation({keyId, alias}: StationEnrolment) {
  setStationSigner({keyId, alias}, reason => store().setKeyRefusal(reason));
  store().setActive(true);
}

/** Ends station mode, and a check or vote that is under way. The tablet stays approved for the next officer. */
export function closeStation() {
  if (!store().active) return;
  endCheck();
  void cancelVote();
  setStationSigner(null);
  store().setActive(false);
  // The key was refused only for this officer's account: another officer may still use the tablet.
  if (store().keyRefusal === 'wrong-account') store().setKeyRefusal(null);
  // Sends the officer's own signed work, which had to wait until her own key signs again.
  void startQueue();
}

export async function forgetTablet() {
  closeStation();
  await stationKeyModule()
    ?.deleteStationKey()
    .catch(() => {});
  await saveEnrolment(null);
}
