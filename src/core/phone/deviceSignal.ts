import {NativeModules} from 'react-native';
import {isRecord} from '../readers';

/** Identifies the member's physical phone, by its content protection (DRM) module. */
export interface DeviceSignal {
  drmHash: string | null;
  drmLevel: DrmLevel;
}

type DrmLevel = 'L1' | 'L2' | 'L3' | 'unknown';
interface DrmSignal {
  hash: string | null;
  level: DrmLevel;
  error?: string;
}

export const DRM_READ_TIMEOUT_MS = 3000;

let goodReading: DrmSignal | null = null;

const nothingRead = (error: string): DrmSignal => ({hash: null, level: 'unknown', error});

export function normaliseLevel(value: unknown): DrmLevel {
  const level = typeof value === 'string' ? value.trim().toUpperCase() : '';
  return level === 'L1' || level === 'L2' || level === 'L3' ? level : 'unknown';
}

export async function getDrmSignal(): Promise<DrmSignal> {
  if (goodReading) return goodReading;
  const device = NativeModules.QMDeviceModule;
  if (!device?.getDrmSignal) return nothingRead('module_missing');

  let answer: unknown;
  try {
    answer = await Promise.race([
      device.getDrmSignal(),
      new Promise(resolve => setTimeout(resolve, DRM_READ_TIMEOUT_MS)),
    ]);
  } catch {
    return nothingRead('native_failed');
  }
  if (!isRecord(answer)) return nothingRead('timeout');

  const hash = typeof answer.hash === 'string' ? answer.hash.trim().toLowerCase() : '';
  const signal: DrmSignal = {
    hash: /^[0-9a-f]{64}$/.test(hash) ? hash : null,
    level: normaliseLevel(answer.level),
  };
  if (typeof answer.error === 'string' && answer.error) signal.error = answer.error.slice(0, 60);
  if (signal.hash) goodReading = signal;
  return signal;
}

/** Returns what requests carry as `deviceSignal`, or undefined on a device without the module. */
export async function deviceSignalForRequest(): Promise<DeviceSignal | undefined> {
  const {hash, level, error} = await getDrmSignal();
  return error === 'module_missing' ? undefined : {drmHash: hash, drmLevel: level};
}
