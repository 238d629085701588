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
const MIN_RETRY_INTERVAL_MS = 300_000;
const MIN_INTERVAL_MS = 21_600_000;

let deviceId: Promise<string> | null = null;
let lastAttemptAt = 0;
let latest: Promise<boolean> = Promise.resolve(false);
let isRefused = false;

/** True if the server has refused the last heartbeat, and would refuse the next. */
export const heartbeatIsRefused = () => isRefused;

/** Returns the random id of this installation of the app. */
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
  // A time in the future was noted before the clock was set back, and must not suppress heartbeats.
  return age >= 0 && age < MIN_INTERVAL_MS;
}

/**
 * Tells the server that this installation is in use, on which phone, with which version and push token. Unless forced,
 * it is skipped for six hours after a heartbeat was sent, and for five minutes after each attempt. Returns whether one
 * was sent.
 */
export async function sendHeartbeat({force = false} = {}): Promise<boolean> {
  if (!force && (await wasSentLately())) return false;
  if (!force && Date.now() - lastAttemptAt < MIN_RETRY_INTERVAL_MS) return false;
  lastAttemptAt = Date.now();
  // In sequence: if an older heartbeat arrived after a newer one, the server would have the old push token again.
  latest = latest.then(send);
  return latest;
}

async function send(): Promise<boolean> {
  try {
    const installation = {
      deviceId: await getDeviceId(),
      platform: 'ANDROID',
      osVersion: await readFact(DeviceInfo.getSystemVersion, 60),
      model: await readFact(DeviceInfo.getModel, 120),
      manufacturer: await readFact(DeviceInfo.getManufacturer, 120),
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

/** Reads a fact about the phone, cut to the length that the server takes, or undefined if the phone doesn't know it. */
async function readFact(read: () => unknown, maxLength: number): Promise<string | undefined> {
  try {
    const value = await read();
    const text = typeof value === 'string' ? value.trim() : '';
    return text && text.toLowerCase() !== 'unknown' ? text.slice(0, maxLength) : undefined;
  } catch {
    return undefined;
  }
}
