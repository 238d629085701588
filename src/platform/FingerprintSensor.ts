import {ScreenLock} from './ScreenLock';

export interface SensorCheck {
  available: boolean;
  /** Android's error code for what is missing. */
  error?: string;
}

/** Tells whether the phone can ask for a fingerprint. */
export const FingerprintSensor = {
  async check(): Promise<SensorCheck> {
    if (await ScreenLock.isAvailable()) return {available: true};
    // On Android the browser can ask for any screen lock. If it can't, none is set up.
    const isPhone = /Android/.test(navigator.userAgent);
    return {
      available: false,
      error: isPhone ? 'BIOMETRIC_ERROR_NONE_ENROLLED' : 'BIOMETRIC_ERROR_NO_HARDWARE',
    };
  },
};
