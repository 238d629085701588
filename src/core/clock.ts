import {AsyncStorage} from '../platform/AsyncStorage';

/** `now()` may differ from the servers' time by this much: they send whole seconds, and a response takes a moment. */
export const CLOCK_TOLERANCE_MS = 10_000;
const STORAGE_KEY = 'quillmere.clock';

/** How far the phone's clock is behind the servers'. */
let behindMs = 0;
let isSynced = false;

/**
 * Returns the time in milliseconds, as the servers have it: the clocks of offline phones can be hours or years wrong.
 * For timestamps and everything that expires.
 */
export const now = () => Date.now() + behindMs;

export const nowIso = () => new Date(now()).toISOString();

/** Corrects the clock by the `Date` header of a response. */
export function syncClock(date: string | null, requestedAt: number) {
  const serverTime = Date.parse(date ?? '');
  if (Number.isNaN(serverTime)) return;
  isSynced = true;
  const roundTripMs = Date.now() - requestedAt;
  const aheadMs = Math.round(serverTime + roundTripMs / 2 - Date.now());
  // Small corrections could put reports of the same minute in the wrong order. And the server may have set the header
  // at any moment between request and response.
  if (Math.abs(aheadMs - behindMs) < Math.max(CLOCK_TOLERANCE_MS, roundTripMs)) return;
  behindMs = Math.abs(aheadMs) < CLOCK_TOLERANCE_MS ? 0 : aheadMs;
  void AsyncStorage.setItem(STORAGE_KEY, String(behindMs)).catch(() => {});
}

/** Restores the correction of the app's last run, until a server sends its time. */
export async function restoreClock() {
  const stored = Number(await AsyncStorage.getItem(STORAGE_KEY).catch(() => null));
  if (!isSynced && Number.isFinite(stored)) behindMs = Math.round(stored);
}
