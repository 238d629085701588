import {Alert, Linking} from 'react-native';
import {tr} from '../../i18n';
import './texts';

/** Tells a member who has blocked the camera or microphone where to allow it again. */
export function offerSettings(what: 'camera' | 'microphone'): void {
  Alert.alert(tr(`phone.${what}Off`), tr(`phone.${what}OffBody`), [
    {text: tr('common.notNow'), style: 'cancel'},
    {text: tr('phone.openSettings'), onPress: () => void openSettings()},
  ]);
}

async function openSettings() {
  try {
    await Linking.openSettings();
  } catch {
    // Nothing more to do: the alert has said where to look.
  }
}

/** Asks for the camera, and returns whether it is allowed. After a refusal, offers the phone's settings. */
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
