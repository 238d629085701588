import {currentLang} from './language';

// Numbers are written alike in both languages, whatever the browser's language: a German browser would write 1,204 as
// 1.204.

/** `toLocaleString` would make a new one for each number, which takes a cheap phone about 20 ms. */
let format: Intl.NumberFormat | undefined;

/** 1,204. Anything but a number becomes a dash, never a zero. */
export function fmtNum(value: unknown) {
  if (typeof value !== 'number' || !Number.isFinite(value)) return '—';
  format ??= new Intl.NumberFormat('en-GB', {maximumFractionDigits: 0});
  return format.format(value);
}

/** KES 12,500 */
export const fmtKes = (amount: number) => `KES ${fmtNum(amount)}`;

const UNITS = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e4, 'K'],
] as const;

/** 12,345 becomes 12.3K, for narrow places. */
export function shortKes(amount: number) {
  const [from, letter] = UNITS.find(([minimum]) => amount >= minimum) ?? [];
  if (!from) return fmtNum(amount);
  const units = amount / (letter === 'K' ? 1000 : from);
  return `${units >= 100 ? Math.round(units) : Math.round(units * 10) / 10}${letter}`;
}

/** Returns an ordinal as in "the 2nd" in English. Swahili uses the plain number. */
export function ordinal(n: number): string {
  if (currentLang() === 'sw') return String(n);
  const isTeen = [11, 12, 13].includes(n % 100);
  return `${n}${(!isTeen && ['th', 'st', 'nd', 'rd'][n % 10]) || 'th'}`;
}

const MB = 1_048_576;

/** A file's size: 1.5 MB, or 20 KB */
export const fmtSize = (bytes: number) =>
  bytes >= MB ? `${(bytes / MB).toFixed(1)} MB` : `${Math.max(1, Math.round(bytes / 1024))} KB`;
