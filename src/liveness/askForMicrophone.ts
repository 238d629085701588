import {type Permission, PermissionsAndroid} from 'react-native';

/**
 * Asks for the permission to use the microphone. If asking fails, it counts as granted: if it isn't, the recording will
 * fail with an error of its own.
 */
export const askForMicrophone = () =>
  PermissionsAndroid.request('android.permission.RECORD_AUDIO' as Permission).catch(() => 'granted' as const);
