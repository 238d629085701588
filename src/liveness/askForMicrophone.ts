import {type Permission, PermissionsAndroid} from 'react-native';

/**
 * Asks for the permission to use the microphone. If the request itself fails, the permission counts as granted: should
 * it be missing, the recording fails with an error of its own.
 */
export const askForMicrophone = () =>
  PermissionsAndroid.request('android.permission.RECORD_AUDIO' as Permission).catch(() => 'granted' as const);
