import {AsyncStorage} from '../../platform/AsyncStorage';
import {now} from '../clock';
import {asJson, isRecord} from '../readers';
import {signedInMember} from '../session/signedInMember';

/** A server's answer as it was, with the time at which it came. */
export interface KeptAnswer {
  answer: unknown;
  at: number;
}

const PREFIX = 'quillmere.kept.';

/**
 * Keeps an answer on the phone for the member who is signed in, and for nobody else. The caller has compared
 * `whoseWork()` since it asked. What can't be kept is simply not there later.
 */
export async function keepAnswer(name: string, answer: unknown): Promise<void> {
  const userId = signedInMember();
  if (!userId) return;
  await AsyncStorage.setItem(PREFIX + name, JSON.stringify({userId, at: now(), answer})).catch(() => {});
}

export async function keptAnswer(name: string): Promise<KeptAnswer | null> {
  const userId = signedInMember();
  const kept = asJson(await AsyncStorage.getItem(PREFIX + name).catch(() => null));
  if (!userId || userId !== signedInMember()) return null;
  if (!isRecord(kept) || kept.userId !== userId || typeof kept.at !== 'number') return null;
  return {answer: kept.answer, at: kept.at};
}

export const forgetAnswer = (name: string) => AsyncStorage.removeItem(PREFIX + name).catch(() => {});

/** Nothing of a member who has signed out stays. */
export async function forgetAllAnswers(): Promise<void> {
  const keys = await AsyncStorage.getAllKeys().catch((): string[] => []);
  await Promise.all(
    keys.filter(key => key.startsWith(PREFIX)).map(key => AsyncStorage.removeItem(key).catch(() => {})),
  );
}
