export const ALL_CHALLENGES = ['LEFT', 'RIGHT', 'UP', 'DOWN', 'BLINK'] as const;
export type Challenge = (typeof ALL_CHALLENGES)[number];

const isChallenge = (word: string): word is Challenge => ALL_CHALLENGES.includes(word as Challenge);
export const isTurn = (challenge: Challenge) => challenge === 'LEFT' || challenge === 'RIGHT';

/** Returns both turns, one tilt and the blink, in random order. */
export function generateChallenges(random: () => number = Math.random): Challenge[] {
  const list: Challenge[] = ['LEFT', 'RIGHT', random() < 0.5 ? 'UP' : 'DOWN', 'BLINK'];
  for (let i = list.length - 1; i > 0; i--) {
    const j = Math.min(i, Math.floor(random() * (i + 1)));
    [list[i], list[j]] = [list[j]!, list[i]!];
  }
  return list;
}

/** Returns the server's list of moves as the engine needs it; null if the engine can't run it. */
export function sanitizeChallenges(list: unknown): Challenge[] | null {
  if (!Array.isArray(list) || list.length < 2 || list.length > 8) return null;
  const words = list.map(word => (typeof word === 'string' ? word.trim().toUpperCase() : ''));
  const isValid = words.every((word, i) => isChallenge(word) && word !== words[i - 1]);
  return isValid ? (words as Challenge[]) : null;
}
