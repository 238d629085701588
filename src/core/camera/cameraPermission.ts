import {Alert, Linking} from 'react-native';

/** Tells a member who refused for good where to change that. */
export function offerSettings(what: string): void {
  Alert.alert(
    `The ${what} is off for Quillmere`,
    `Turn on the ${what} for Quillmere in your phone settings, then come back.`,
    [
      {text: 'Not now', style: 'cancel'},
      {text: 'Open settings', onPress: () => void openSettings()},
    ],
  );
}

async function openSettings() {
  try {
    await Linking.openSettings();
  } catch {
    // The alert has said where to look.
  }
}

/** Asks for the camera and gives whether it's allowed; after a refusal it offers the phone's settings. */
export async function allowCamera(requestPermission: () => Promise<unknown>): Promise<boolean> {
  const isAllowed = await isGranted(requestPermission);
  if (!isAllowed) offerSettings('camera');
  return isAllowed;
}

async function isGranted(requestPermission: () => Promise<unknown>) {
  try {
    return (await requestPermission()) === true;
  } catch {
    return false;
  }
}
