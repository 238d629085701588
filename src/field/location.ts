import {AppState, PermissionsAndroid} from 'react-native';
import {now} from '../core/clock';
import {signedInMemberId} from '../core/session/signedInMemberId';
import {withTimeout} from '../core/withTimeout';
import {AsyncStorage} from '../platform/AsyncStorage';
import {currentPosition, type Position} from '../platform/Location';

/** Where the member was at the moment of a report. */
export interface LocationFix {
  lat: number;
  lng: number;
  /** In whole metres; null if the phone gives no accuracy. */
  accuracyM: number | null;
  at: string;
}

export const FIX_TIMEOUT_MS = 20_000;
/** Ends the wait if the browser ignores the timeout. */
const GUARD_MS = FIX_TIMEOUT_MS + 2000;
const MAX_AGE_MS = 10_000;
const {ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION} = PermissionsAndroid.PERMISSIONS;
/**
 * The storage key of the member's last answer to the browser's question. Some browsers forget a yes: iPhones, for one,
 * at each start. Call this before the first `await`: when the answer comes, somebody else may be signed in.
 */
const answerKey = () => `qm.location.answer.v1.${signedInMemberId()}`;

const saveAnswer = (key: string, isYes: boolean) =>
  AsyncStorage.setItem(key, isYes ? 'yes' : 'no').catch(() => {});

const hasSaidYes = async (key: string) => (await AsyncStorage.getItem(key).catch(() => null)) === 'yes';

async function isAllowed() {
  try {
    return (
      (await PermissionsAndroid.check(ACCESS_FINE_LOCATION)) ||
      (await PermissionsAndroid.check(ACCESS_COARSE_LOCATION))
    );
  } catch {
    return false;
  }
}

function readFix({latitude, longitude, accuracy, timestamp}: Position): LocationFix | null {
  if (!Number.isFinite(latitude) || !Number.isFinite(longitude)) return null;
  const age = typeof timestamp === 'number' ? Date.now() - timestamp : 0;
  return {
    lat: latitude,
    lng: longitude,
    accuracyM: Number.isFinite(accuracy) ? Math.round(accuracy!) : null,
    at: new Date(now() - age).toISOString(),
  };
}

/**
 * Returns the phone's location, or null if it can't be found: reports work without. A browser that has forgotten the
 * member's yes asks her again. Nobody else is asked.
 */
export async function getLocation(): Promise<LocationFix | null> {
  const key = answerKey();
  if (!(await isAllowed()) && !(await hasSaidYes(key))) return null;
  const position = currentPosition({timeoutMs: FIX_TIMEOUT_MS, maxAgeMs: MAX_AGE_MS});
  position.then(
    () => saveAnswer(key, true),
    async ({code}) => {
      if (code === GeolocationPositionError.PERMISSION_DENIED) await saveAnswer(key, false);
    },
  );
  return withTimeout(GUARD_MS, position.then(readFix), null);
}

/**
 * Returns the phone's location, or null as soon as the member hides the app. The report is saved only after this call,
 * and would be lost if the phone closes the hidden page.
 */
export function getLocationUnlessHidden() {
  return new Promise<LocationFix | null>(resolve => {
    const hidden = AppState.addEventListener('change', state => state !== 'active' && resolve(null));
    void getLocation()
      .then(resolve)
      .finally(() => hidden.remove());
  });
}

/** Asks for permission to use the location. Call it once the member has read why. Returns whether it is allowed. */
export async function requestLocationPermission(): Promise<boolean> {
  const key = answerKey();
  try {
    const answers = await PermissionsAndroid.requestMultiple([ACCESS_FINE_LOCATION, ACCESS_COARSE_LOCATION]);
    const isYes = Object.values(answers).includes(PermissionsAndroid.RESULTS.GRANTED);
    await saveAnswer(key, isYes);
    return isYes;
  } catch {
    return false;
  }
}
