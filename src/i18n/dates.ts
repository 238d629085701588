import {currentLang} from './language';

// `fmt…` writes a moment by the phone's own clock and in the member's language, `fmtKenyan…` one that belongs to a
// place in Kenya: by Kenya's clock wherever the phone thinks it is, and in English. Hours run to 24 everywhere.

/** The language of weekday and month names. */
export const dateLocaleNow = () => (currentLang() === 'sw' ? 'sw-KE' : 'en-GB');

/** The moment that a value of the server tells, or null. A day without a time is that day wherever the phone is. */
export function validDate(value: unknown): Date | null {
  if (!value) return null;
  const isDay = typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value);
  const date =
    value instanceof Date ? value : new Date(isDay ? `${value}T00:00` : (value as string | number));
  return Number.isNaN(date.getTime()) ? null : date;
}

const written = (value: unknown, parts: Intl.DateTimeFormatOptions, locale = dateLocaleNow()) =>
  validDate(value)?.toLocaleString(locale, parts) ?? null;

const CLOCK = {hour: '2-digit', minute: '2-digit', hourCycle: 'h23'} as const;

/** 15:05 */
export const fmtTime = (value: unknown) => written(value, CLOCK);

/** 5 Mar, or 5 Mar 2026 */
export const fmtDate = (value: unknown, withYear = false) =>
  written(value, {day: 'numeric', month: 'short', year: withYear ? 'numeric' : undefined});

/** March 2026 */
export const fmtMonthYear = (value: unknown) => written(value, {month: 'long', year: 'numeric'});

const inKenya = (value: unknown, parts: Intl.DateTimeFormatOptions) =>
  written(value, {...parts, ...CLOCK, timeZone: 'Africa/Nairobi'}, 'en-GB') ?? '';

/** 07:05 */
export const fmtKenyanTime = (value: unknown) => inKenya(value, {});

/** Wed 23 Dec, 07:05 */
export const fmtKenyanDayTime = (value: unknown) =>
  inKenya(value, {weekday: 'short', day: 'numeric', month: 'short'});

const DAY = 86_400_000;

/** Wed 23 Dec, 07:05 – 09:00, as far as it is known. What goes on for days says on which it ends. */
export function fmtKenyanFromTo(start: unknown, end: unknown) {
  const lasts = Number(validDate(end)) - Number(validDate(start));
  const [from, to] = [fmtKenyanDayTime(start), lasts < DAY ? fmtKenyanTime(end) : fmtKenyanDayTime(end)];
  return from && to ? `${from} – ${to}` : from;
}
