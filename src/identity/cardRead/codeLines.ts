/** A line of text recognised in a photo; `y` is its distance from the top. */
export interface TextLine {
  text: string;
  y?: number | null;
}

export type CodeLines = [string, string, string];

const LINE_LENGTH = 30;
const DIGIT_LIKE = '[0-9OQDILZSBGT]';
/** Matches the middle code line even if every "<" in it was missed: two dates with the sex between them. */
const TWO_DATES = new RegExp(`^${DIGIT_LIKE}{7}[MF<HN]${DIGIT_LIKE}{7}`);
const FIRST_LINE = /^(ID|I<|AC|C<)/;

/** Returns the text without spaces, in the characters of the code lines: capitals, digits, and "<" for any other. */
export const normaliseLine = (text: string) =>
  text
    .toUpperCase()
    .replace(/\s/g, '')
    .replace(/[^A-Z0-9]/g, '<');

export const pad30 = (line: string) => line.slice(0, LINE_LENGTH).padEnd(LINE_LENGTH, '<');

const looksLikeCode = (line: string) =>
  line.length >= 24 && line.length <= 34 && (line.includes('<') || TWO_DATES.test(line));

const linesOf = (input: string | readonly TextLine[]): readonly TextLine[] =>
  typeof input === 'string' ? input.split('\n').map(text => ({text})) : input;

/**
 * Picks the three code lines of an ID card (the format TD1 of ICAO 9303) out of everything that was read on its back;
 * null if they aren't all there.
 */
export function findTd1Lines(input: string | readonly TextLine[]): CodeLines | null {
  const candidates = linesOf(input)
    .map(({text, y}, index) => ({line: normaliseLine(text), y: y ?? index}))
    .filter(({line}) => looksLikeCode(line))
    .sort((a, b) => a.y - b.y)
    .map(({line}) => line);
  const last = candidates.length - 3;
  if (last < 0) return null;
  const first = candidates.findIndex(line => FIRST_LINE.test(line));
  const start = first >= 0 && first <= last ? first : last;
  return candidates.slice(start, start + 3).map(pad30) as CodeLines;
}
