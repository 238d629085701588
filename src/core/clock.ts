import {AsyncStorage} from '../platform/AsyncStorage';

/** The servers tell whole seconds, and an answer takes a moment: less than this is no error of the phone's. */
const TOLERATED_MS = 10_000;
const STORAGE_KEY = 'quillmere.clock';

/** How far the phone's clock is behind the servers'. */
let behindMs = 0;
let heardSinceStart = false;

/**
 * The one clock, in milliseconds. Phones without a line run hours or years wrong, so this one is corrected by
 * what the servers last said; it stamps reports and judges what has expired.
 */
export const now = () => Date.now() + behindMs;

export const nowIso = () => new Date(now()).toISOString();

/** Takes the time from an answer's `Date`. */
export function hearTime(date: string | null, askedAt: number) {
  const told = Date.parse(date ?? '');
  if (Number.isNaN(told)) return;
  heardSinceStart = true;
  const took = Date.now() - askedAt;
  const heard = Math.round(told + took / 2 - Date.now());
  // Small changes would put reports of one minute in the wrong order, and nobody knows when within its way it was told.
  if (Math.abs(heard - behindMs) < Math.max(TOLERATED_MS, took)) return;
  behindMs = Math.abs(heard) < TOLERATED_MS ? 0 : heard;
  void AsyncStorage.setItem(STORAGE_KEY, String(behindMs)).catch(() => {});
}

/** What was known when the app last ran, until a server tells anew. */
export async function readClock() {
  const stored = Number(await AsyncStorage.getItem(STORAGE_KEY).catch(() => null));
  if (!heardSinceStart && Number.isFinite(stored)) behindMs = Math.round(stored);
}
