/**
 * "same": both names have the same words, in any order. "subset": the longer name has every word of the shorter one,
 * which has at least two. "slip": one name is the other, misread: only letters that are easily confused differ, or the
 * space between two words was missed.
 */
export type NameRelation = 'same' | 'subset' | 'slip' | 'different';

const CONFUSABLE = new Set(
  `OU OD OQ OC OG CG DQ
   UV VY VW
   IL IJ IT LT
   EF EB BR BP PR FP
   RK KX
   MN MH NH MW NW`.split(/\s+/),
);
const IMPOSSIBLE = 99;
export const MAX_SLIPS_PER_WORD = 2;
export const MAX_SLIPS = 4;
/** Longer names are compared in their given order only, because the number of possible orders grows so fast. */
const MAX_WORDS_IN_ANY_ORDER = 6;

export const wordsOf = (text: string): string[] => text.toUpperCase().match(/[A-Z]+/g) ?? [];

/**
 * Returns the words of a name, without those that have only the letter K: these are the < signs that fill a card's code
 * line, misread.
 */
export const nameWords = (text: string) => wordsOf(text).filter(word => /[^K]/.test(word));

function letterCost(a: string, b: string) {
  if (a === b) return 0;
  return CONFUSABLE.has(a + b) || CONFUSABLE.has(b + a) ? 1 : IMPOSSIBLE;
}

/**
 * Returns how many misread letters explain the difference between two words, and at least `IMPOSSIBLE` if other letters
 * differ too. A K too many or too few counts as one misread letter, because it can be a < sign.
 */
export function slipDistance(a: string, b: string): number {
  const costs: number[][] = [];
  for (let i = 0; i <= a.length; i++) {
    const row: number[] = [];
    costs.push(row);
    for (let j = 0; j <= b.length; j++) {
      const [inA, inB] = [a[i - 1], b[j - 1]];
      const options = [i + j === 0 ? 0 : IMPOSSIBLE];
      if (inA && inB) options.push(costs[i - 1]![j - 1]! + letterCost(inA, inB));
      if (inA === 'K') options.push(costs[i - 1]![j]! + 1);
      if (inB === 'K') options.push(row[j - 1]! + 1);
      row.push(Math.min(...options));
    }
  }
  return costs[a.length]![b.length]!;
}

/** Returns the `slipDistance` of two words, or `IMPOSSIBLE` if it is too large for a misreading. */
function wordCost(a: string, b: string) {
  const cost = slipDistance(a, b);
  const limit = Math.min(MAX_SLIPS_PER_WORD, Math.max(1, Math.floor(Math.min(a.length, b.length) / 2)));
  return cost <= limit ? cost : IMPOSSIBLE;
}

/** True if each word of one name can be paired with one of the other, so that misread letters explain all differences. */
function slipsExplain(words: string[], others: string[]) {
  const costs = words.map(word => others.map(other => wordCost(word, other)));
  const isAnyOrderAllowed = words.length <= MAX_WORDS_IN_ANY_ORDER;
  const pairFrom = (index: number, used: number[], budget: number): boolean =>
    index === words.length ||
    others.some((_, second) => {
      if (used.includes(second) || (!isAnyOrderAllowed && second !== index)) return false;
      const cost = costs[index]![second]!;
      return cost <= budget && pairFrom(index + 1, [...used, second], budget - cost);
    });
  return pairFrom(0, [], MAX_SLIPS);
}

/** Returns every way to join two neighbouring words, because the space between them may have been missed. */
const withOneJoined = (words: string[]) =>
  words.slice(1).map((word, i) => [...words.slice(0, i), words[i]! + word, ...words.slice(i + 2)]);

/** True if all words are among the others, each at least as often. */
function allAmong(words: string[], others: string[]) {
  const remaining = [...others];
  return words.every(word => {
    const index = remaining.indexOf(word);
    if (index >= 0) remaining.splice(index, 1);
    return index >= 0;
  });
}

export const sameWords = (a: string[], b: string[]) => a.length === b.length && allAmong(a, b);

/** Returns how two names relate, or null if one of them has no words. */
export function nameRelation(a: string, b: string): NameRelation | null {
  const [shorter, longer] = [nameWords(a), nameWords(b)].sort(
    (first, other) => first.length - other.length,
  ) as [string[], string[]];
  if (shorter.length === 0) return null;
  if (sameWords(shorter, longer)) return 'same';
  if (shorter.length >= 2 && allAmong(shorter, longer)) return 'subset';
  const extraWords = longer.length - shorter.length;
  const readings = extraWords === 0 ? [longer] : extraWords === 1 ? withOneJoined(longer) : [];
  return readings.some(reading => slipsExplain(shorter, reading)) ? 'slip' : 'different';
}
