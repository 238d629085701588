import {currentLang} from './language';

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

const written = (value: unknown, parts: Intl.DateTimeFormatOptions) =>
  validDate(value)?.toLocaleString(dateLocaleNow(), parts) ?? null;

/** 15:05 */
export const fmtTime = (value: unknown) =>
  written(value, {hour: '2-digit', minute: '2-digit', hourCycle: 'h23'});

/** 5 Mar, or 5 Mar 2026 */
export const fmtDate = (value: unknown, withYear = false) =>
  written(value, {day: 'numeric', month: 'short', year: withYear ? 'numeric' : undefined});

/** March 2026 */
export const fmtMonthYear = (value: unknown) => written(value, {month: 'long', year: 'numeric'});
