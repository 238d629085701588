import {type Permission, PermissionsAndroid, Vibration} from 'react-native';

// biome-ignore lint/plugin/heldInMemory: what the phone may do is the same for everybody.
let permissionCheck: Promise<boolean> | null = null;
let isAllowed = false;

/** Asks once whether the phone may vibrate. Without permission, it never does. */
export function checkHapticsPermission(): Promise<boolean> {
  permissionCheck ??= PermissionsAndroid.check('android.permission.VIBRATE' as Permission).then(
    answer => {
      isAllowed = answer;
      return answer;
    },
    () => false,
  );
  return permissionCheck;
}

export const hapticsAvailable = () => isAllowed;

function vibrate(pattern: number | number[]) {
  if (!isAllowed) return;
  try {
    Vibration.vibrate(pattern);
  } catch {
    // The check works without vibration.
  }
}

/** Vibrates when a move is passed. */
export const hapticPass = () => vibrate(40);
/** Vibrates when the moves start again. */
export const hapticWarn = () => vibrate([0, 90, 70, 90]);
/** Vibrates when the check is done. */
export const hapticSuccess = () => vibrate([0, 40, 80, 70]);
