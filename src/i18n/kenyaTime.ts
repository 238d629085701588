import {validDate} from './dates';

const written = (value: unknown, parts: Intl.DateTimeFormatOptions) =>
  validDate(value)?.toLocaleString('en-GB', {
    timeZone: 'Africa/Nairobi',
    hour: '2-digit',
    minute: '2-digit',
    ...parts,
  }) ?? '';

// For work in the field and events: in Kenya's time whatever the phone's own zone, and in English only.

/** 07:05 */
export const fmtTime = (value: unknown) => written(value, {});

/** Wed 23 Dec, 07:05 */
export const fmtWhen = (value: unknown) => written(value, {weekday: 'short', day: 'numeric', month: 'short'});

/** Wed 23 Dec, 07:05 – 09:00, as far as it is known. */
export function fmtFromTo(start: unknown, end: unknown) {
  const [from, to] = [fmtWhen(start), fmtTime(end)];
  return from && to ? `${from} – ${to}` : from;
}
