import {Platform as WebPlatform} from 'react-native-web';

/** From this version on, Android asks for each permission, notifications too, just as browsers do. */
const ANDROID_13 = 33;

export const Platform = {...WebPlatform, Version: ANDROID_13};
