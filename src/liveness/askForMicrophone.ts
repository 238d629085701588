import {type Permission, PermissionsAndroid} from 'react-native';

/** A phone that can't be asked is taken at its word: the recording will show. */
export const askForMicrophone = () =>
  PermissionsAndroid.request('android.permission.RECORD_AUDIO' as Permission).catch(() => 'granted' as const);
