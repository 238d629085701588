import {ScreenLock} from './ScreenLock';

export interface SensorCheck {
  available: boolean;
  /** Android's word for what is missing. */
  error?: string;
}

/** Whether a touch can be asked for. */
export const FingerprintSensor = {
  async check(): Promise<SensorCheck> {
    if (await ScreenLock.isThere()) return {available: true};
    // Every Android phone could ask; one that can't has no lock set up.
    const isPhone = /Android/.test(navigator.userAgent);
    return {
      available: false,
      error: isPhone ? 'BIOMETRIC_ERROR_NONE_ENROLLED' : 'BIOMETRIC_ERROR_NO_HARDWARE',
    };
  },
};
