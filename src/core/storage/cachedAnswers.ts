import {AsyncStorage} from '../../platform/AsyncStorage';
import {now} from '../clock';
import {asJson, isRecord} from '../readers';
import {signedInMemberId} from '../session/signedInMemberId';

/** A cached server response, with the time at which it came. */
export interface CachedAnswer {
  answer: unknown;
  at: number;
}

const PREFIX = 'quillmere.kept.';

/**
 * Caches a response on the phone, for the signed-in member only. First check with `isCurrentOwner` that she is the one
 * who asked. If the phone is full, the response isn't cached.
 */
export async function cacheAnswer(name: string, answer: unknown): Promise<void> {
  const userId = signedInMemberId();
  if (!userId) return;
  await AsyncStorage.setItem(PREFIX + name, JSON.stringify({userId, at: now(), answer})).catch(() => {});
}

export async function cachedAnswer(name: string): Promise<CachedAnswer | null> {
  const userId = signedInMemberId();
  const cached = asJson(await AsyncStorage.getItem(PREFIX + name).catch(() => null));
  if (!userId || userId !== signedInMemberId()) return null;
  if (!isRecord(cached) || cached.userId !== userId || typeof cached.at !== 'number') return null;
  return {answer: cached.answer, at: cached.at};
}

export const forgetAnswer = (name: string) => AsyncStorage.removeItem(PREFIX + name).catch(() => {});

/** Deletes all cached responses, so that nothing of a member stays after she signs out. */
export async function forgetAllAnswers(): Promise<void> {
  const keys = await AsyncStorage.getAllKeys().catch((): string[] => []);
  await Promise.all(
    keys.filter(key => key.startsWith(PREFIX)).map(key => AsyncStorage.removeItem(key).catch(() => {})),
  );
}
