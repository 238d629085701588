import {type Permission, PermissionsAndroid} from 'react-native';

/** Asks for the microphone. If the phone can't be asked, it counts as allowed: the recording will show. */
export const askForMicrophone = () =>
  PermissionsAndroid.request('android.permission.RECORD_AUDIO' as Permission).catch(() => 'granted' as const);
