import {currentLang} from './language';

// Every date and time that a member reads is formatted here. `fmt…` uses the phone's time zone and the member's
// language. `fmtEnglish…` writes English even in a Swahili app: for messages, tickets, receipts of gifts, and pages that
// exist only in English. `fmtKenyan…` is for what happens at a place in Kenya, such as an event or a polling station:
// always in Kenya's time zone, and in English. All use the 24-hour clock.

/** The language of weekday and month names. */
const dateLocaleNow = () => (currentLang() === 'sw' ? 'sw-KE' : 'en-GB');

/** Reads a date or time from the server, or returns null. A date without a time is the same day in every time zone. */
export function validDate(value: unknown): Date | null {
  if (!value) return null;
  const isDay = typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value);
  const date =
    value instanceof Date ? value : new Date(isDay ? `${value}T00:00` : (value as string | number));
  return Number.isNaN(date.getTime()) ? null : date;
}

const formats = new Map<string, Intl.DateTimeFormat>();

/**
 * Creating a format takes milliseconds on a slow phone, so formats are cached. A format keeps its time zone, so after a
 * change of zone a new one is made.
 */
function formatOf(date: Date, parts: Intl.DateTimeFormatOptions, locale: string) {
  const key = `${locale} ${date.getTimezoneOffset()} ${JSON.stringify(parts)}`;
  const format = formats.get(key) ?? new Intl.DateTimeFormat(locale, parts);
  formats.set(key, format);
  return format;
}

function formatted(value: unknown, parts: Intl.DateTimeFormatOptions, locale = dateLocaleNow()) {
  const date = validDate(value);
  return date && formatOf(date, parts, locale).format(date);
}

const TIME = {hour: '2-digit', minute: '2-digit', hourCycle: 'h23'} as const;

const dayMonth = (withYear: boolean) =>
  ({day: 'numeric', month: 'short', year: withYear ? 'numeric' : undefined}) as const;

/** 15:05 */
export const fmtTime = (value: unknown) => formatted(value, TIME);

/** 5 Mar, or 5 Mar 2026 */
export const fmtDate = (value: unknown, withYear = false) => formatted(value, dayMonth(withYear));

/** March 2026 */
export const fmtMonthYear = (value: unknown) => formatted(value, {month: 'long', year: 'numeric'});

/** 03/26 */
export const fmtMonthInDigits = (value: unknown) =>
  formatted(value, {month: '2-digit', year: '2-digit'}, 'en-GB');

/** Thursday 5 March */
export const fmtLongDay = (value: unknown) =>
  [{weekday: 'long'} as const, {day: 'numeric'} as const, {month: 'long'} as const]
    .map(part => formatted(value, part))
    .join(' ');

const joined = (day: string | null, separator: string, time: string | null) =>
  day && `${day}${separator}${time}`;

/** 5 Mar, 15:05 */
export const fmtDateTime = (value: unknown) => joined(fmtDate(value), ', ', fmtTime(value));

/** Thu 5 Mar · 08:00 */
export const fmtDayTime = (value: unknown) =>
  joined(formatted(value, {weekday: 'short', day: 'numeric', month: 'short'}), ' · ', fmtTime(value));

/** Thu, 5 Mar 2026 · 08:21:07, exact enough to tell one vote from another. */
export const fmtToTheSecond = (value: unknown, {weekday}: {weekday: boolean}) =>
  joined(
    formatted(value, {
      weekday: weekday ? 'short' : undefined,
      day: 'numeric',
      month: 'short',
      year: 'numeric',
    }),
    ' · ',
    formatted(value, {...TIME, second: '2-digit'}),
  );

const IN_DIGITS = {
  day: 'numeric',
  month: 'numeric',
  year: 'numeric',
  hour: 'numeric',
  minute: 'numeric',
  second: 'numeric',
} as const;

/** 05/03/2026, 08:21:07 */
export const fmtInDigits = (value: unknown) => formatted(value, IN_DIGITS);

/** Returns the parts of a date that a calendar tile shows. */
export function dateTileOf(value: unknown) {
  const date = validDate(value);
  return (
    date && {
      weekday: formatted(date, {weekday: 'short'})!,
      day: String(date.getDate()),
      month: formatted(date, {month: 'short'})!,
    }
  );
}

/** Returns whether both dates are known and on the same day in the phone's time zone. */
export function isSameDay(one: unknown, other: unknown) {
  const day = validDate(one)?.toDateString();
  return day !== undefined && day === validDate(other)?.toDateString();
}

/** Seconds as on a stopwatch: 2:05 */
export function fmtStopwatch(seconds: number) {
  const whole = Math.max(0, Math.floor(seconds));
  return `${Math.floor(whole / 60)}:${String(whole % 60).padStart(2, '0')}`;
}

/** Three letters each, as on ID cards: browsers write "Sept". */
export const SHORT_MONTHS = 'Jan Feb Mar Apr May Jun Jul Aug Sep Oct Nov Dec'.split(' ');

const inEnglish = (value: unknown, parts: Intl.DateTimeFormatOptions) =>
  formatted(value, parts, 'en-GB') ?? '';

/** 5 Mar, or 5 Mar 2026 */
export const fmtEnglishDate = (value: unknown, withYear = false) => inEnglish(value, dayMonth(withYear));

/** 5 Mar, 15:05, or 5 Mar 2026, 15:05 */
export const fmtEnglishDateTime = (value: unknown, withYear = false) =>
  inEnglish(value, {...dayMonth(withYear), ...TIME});

const inKenya = (value: unknown, parts: Intl.DateTimeFormatOptions) =>
  inEnglish(value, {...parts, ...TIME, timeZone: 'Africa/Nairobi'});

/** 07:05 */
export const fmtKenyanTime = (value: unknown) => inKenya(value, {});

/** Wed 23 Dec, 07:05 */
export const fmtKenyanDayTime = (value: unknown) =>
  inKenya(value, {weekday: 'short', day: 'numeric', month: 'short'});

const DAY = 86_400_000;

/** Wed 23 Dec, 07:05 – 09:00, or only the start if the end isn't known. After a day or more, the end has its date too. */
export function fmtKenyanFromTo(start: unknown, end: unknown) {
  const durationMs = Number(validDate(end)) - Number(validDate(start));
  const [from, to] = [fmtKenyanDayTime(start), durationMs < DAY ? fmtKenyanTime(end) : fmtKenyanDayTime(end)];
  return from && to ? `${from} – ${to}` : from;
}
