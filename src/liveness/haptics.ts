import {type Permission, PermissionsAndroid, Vibration} from 'react-native';

// biome-ignore lint/plugin/heldInMemory: what the phone may do is the same for everybody.
let check: Promise<boolean> | null = null;
let isAllowed = false;

/** Asks once whether the phone may vibrate; until then, and when it may not, nothing does. */
export function primeHaptics(): Promise<boolean> {
  check ??= PermissionsAndroid.check('android.permission.VIBRATE' as Permission).then(
    answer => {
      isAllowed = answer;
      return answer;
    },
    () => false,
  );
  return check;
}

export const hapticsAvailable = () => isAllowed;

function vibrate(pattern: number | number[]) {
  if (!isAllowed) return;
  try {
    Vibration.vibrate(pattern);
  } catch {
    // The check goes on without.
  }
}

/** A move is passed. */
export const hapticPass = () => vibrate(40);
/** The moves start again. */
export const hapticWarn = () => vibrate([0, 90, 70, 90]);
/** The check is done. */
export const hapticSuccess = () => vibrate([0, 40, 80, 70]);
