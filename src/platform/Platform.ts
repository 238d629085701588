import {Platform as WebPlatform} from 'react-native-web';

/** Browsers ask for each permission, notifications too, as Android does from this version on. */
const ANDROID_13 = 33;

export const Platform = {...WebPlatform, Version: ANDROID_13};
