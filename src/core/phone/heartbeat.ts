import {AsyncStorage} from '../../platform/AsyncStorage';
import {DeviceInfo} from '../../platform/DeviceInfo';
import {apiClient} from '../api/apiClient';
import {isFinalRefusal} from '../api/finalRefusal';
import {APP_VERSION, APP_VERSION_CODE} from '../build/config';
import {heartbeatPushToken} from '../push/pushToken';
import {asNumber} from '../readers';
import {uuid} from '../uuid';

const DEVICE_ID_KEY = 'quillmere.deviceId';
const LAST_HEARTBEAT_KEY = 'quillmere.lastHeartbeatAt';
const BETWEEN_ATTEMPTS_MS = 300_000;
const AFTER_SENT_MS = 21_600_000;

let deviceId: Promise<string> | null = null;
let lastAttemptAt = 0;
let latest: Promise<boolean> = Promise.resolve(false);
let isRefused = false;

/** The server has refused the last heartbeat, and would do so again. */
export const heartbeatIsRefused = () => isRefused;

/** The random id of this installation of the app. */
export function getDeviceId(): Promise<string> {
  deviceId ??= readOrMakeDeviceId();
  return deviceId;
}

async function readOrMakeDeviceId() {
  const stored = await AsyncStorage.getItem(DEVICE_ID_KEY).catch(() => null);
  const known = stored?.trim();
  if (known) return known;
  const made = uuid();
  await AsyncStorage.setItem(DEVICE_ID_KEY, made).catch(() => {});
  return made;
}

async function wasSentLately() {
  const lastSentAt = asNumber(await AsyncStorage.getItem(LAST_HEARTBEAT_KEY).catch(() => null));
  const age = lastSentAt === null ? -1 : Date.now() - lastSentAt;
  // A time in the future, from a clock since corrected, holds nothing back.
  return age >= 0 && age < AFTER_SENT_MS;
}

/**
 * Tells the server that this installation is in use, on which phone, with which version and push token.
 * Gives whether it was sent; it is skipped when one went out not long ago, unless forced.
 */
export async function sendHeartbeat({force = false} = {}): Promise<boolean> {
  if (!force && (await wasSentLately())) return false;
  if (!force && Date.now() - lastAttemptAt < BETWEEN_ATTEMPTS_MS) return false;
  lastAttemptAt = Date.now();
  // One after the other: an older heartbeat that overtook a newer one would bring back its push token.
  latest = latest.then(send);
  return latest;
}

async function send(): Promise<boolean> {
  try {
    const installation = {
      deviceId: await getDeviceId(),
      platform: 'ANDROID',
      osVersion: await fact(DeviceInfo.getSystemVersion, 60),
      model: await fact(DeviceInfo.getModel, 120),
      manufacturer: await fact(DeviceInfo.getManufacturer, 120),
      appVersionName: APP_VERSION.slice(0, 60),
      appVersionCode: Number.isInteger(APP_VERSION_CODE) ? APP_VERSION_CODE : undefined,
    };
    await apiClient.sendDeviceHeartbeat({...installation, pushToken: heartbeatPushToken()});
  } catch (error) {
    isRefused = isFinalRefusal(error);
    return false;
  }
  isRefused = false;
  await AsyncStorage.setItem(LAST_HEARTBEAT_KEY, String(Date.now())).catch(() => {});
  return true;
}

/** A fact about the phone, cut to what the server takes; undefined when the phone doesn't tell it. */
async function fact(read: () => unknown, longest: number): Promise<string | undefined> {
  try {
    const told = await read();
    const text = typeof told === 'string' ? told.trim() : '';
    return text && text.toLowerCase() !== 'unknown' ? text.slice(0, longest) : undefined;
  } catch {
    return undefined;
  }
}
