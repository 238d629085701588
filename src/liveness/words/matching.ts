/** Returns the text in lower case, without accents and punctuation. "ng'ombe" becomes "ng ombe". */
export function normalise(text: string): string {
  return text
    .toLowerCase()
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^a-z0-9\s]/g, ' ')
    .replace(/\s+/g, ' ')
    .trim();
}

/** Gives spellings that sound alike the same form. */
export function fold(word: string): string {
  return word
    .replaceAll('ph', 'f')
    .replaceAll('ck', 'k')
    .replaceAll('q', 'k')
    .replace(/c(?!h)/g, 'k')
    .replaceAll('ee', 'i')
    .replace(/oo|ou/g, 'u')
    .replace(/e?y$/, 'i')
    .replace(/(.)\1+/g, '$1');
}

export function levenshtein(a: string, b: string): number {
  let row = Array.from({length: b.length + 1}, (_, i) => i);
  for (let i = 1; i <= a.length; i++) {
    const next = [i];
    for (let j = 1; j <= b.length; j++) {
      const change = row[j - 1]! + Number(a[i - 1] !== b[j - 1]);
      next.push(Math.min(row[j]! + 1, next[j - 1]! + 1, change));
    }
    row = next;
  }
  return row[b.length]!;
}

export const tolerance = (word: string) => (word.length <= 3 ? 0 : word.length <= 6 ? 1 : 2);

const joined = (text: string) => text.replace(/\s+/g, '');

export function isSameWord(expected: string, candidate: string): boolean {
  const [wanted, heard] = [joined(normalise(expected)), joined(candidate)];
  if (!wanted || !heard) return false;
  const [foldedWanted, foldedHeard] = [fold(wanted), fold(heard)];
  if (wanted === heard || foldedWanted === foldedHeard) return true;
  const mistakes = tolerance(wanted);
  if (!mistakes || Math.abs(foldedWanted.length - foldedHeard.length) > mistakes) return false;
  return levenshtein(foldedWanted, foldedHeard) <= mistakes;
}

/** Speech recognition splits words that it doesn't know, so neighbours are also tried as one word. */
function candidatesOf(transcript: string): string[] {
  const words = normalise(transcript).split(' ');
  return words.flatMap((_, i) => [1, 2, 3].map(count => words.slice(i, i + count).join('')));
}

/** Returns those of the expected words that were said, normalised. */
export function heardWords(words: readonly string[], transcripts: readonly string[]): string[] {
  const candidates = [...new Set(transcripts.flatMap(candidatesOf))];
  return words.filter(word => candidates.some(candidate => isSameWord(word, candidate))).map(normalise);
}
