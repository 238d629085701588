import {mlFetch} from '../../core/api/apiClient';
import {asRecord} from '../../core/readers';
import {normalise} from './matching';

export const LOCAL_WORD_BANK = [
  'uhuru',
  'safari',
  'jamhuri',
  'amani',
  'taifa',
  'umoja',
  'kura',
  'haki',
  'ballot',
  'freedom',
  'justice',
  'nation',
  'republic',
  'democracy',
  'guardian',
  'integrity',
] as const;

export interface ChallengeWords {
  words: string[];
  source: 'server' | 'device';
  /** How long the request for the words took. */
  ms: number;
}

const WORD_COUNT = 3;

export function pickLocalWords(count = WORD_COUNT, random: () => number = Math.random): string[] {
  const words: string[] = [...LOCAL_WORD_BANK];
  for (let i = words.length - 1; i > 0; i--) {
    const j = Math.min(i, Math.floor(random() * (i + 1)));
    [words[i], words[j]] = [words[j]!, words[i]!];
  }
  return words.slice(0, count);
}

/** Returns the words that the ML server wants to hear; none if it doesn't answer. */
export async function fetchServerWords(timeoutMs = 5000): Promise<string[]> {
  try {
    const path = `/voice/generate-words?count=${WORD_COUNT}&t=${Date.now()}`;
    const answer = await mlFetch(path, {method: 'GET'}, timeoutMs);
    const {words} = answer.ok ? asRecord(await answer.json()) : {};
    return Array.isArray(words) ? words.filter(word => typeof word === 'string') : [];
  } catch {
    return [];
  }
}

/** Returns three words for the member to say: the server's or, if none come in time, the phone's own. */
export async function fetchChallengeWords(timeoutMs?: number): Promise<ChallengeWords> {
  const startedAt = Date.now();
  const serverWords = (await fetchServerWords(timeoutMs)).filter(word => normalise(word) !== '');
  const words = serverWords.slice(0, WORD_COUNT).map(word => word.trim());
  const isEnough = words.length === WORD_COUNT;
  return {
    words: isEnough ? words : pickLocalWords(),
    source: isEnough ? 'server' : 'device',
    ms: Date.now() - startedAt,
  };
}
