/** A calendar day. Forms store it as a text such as 2000-03-05. */
export interface CalendarDay {
  year: number;
  month: number;
  day: number;
}

const MONTH_LENGTHS = [31, 28, 31, 30, 31, 30, 31, 31, 30, 31, 30, 31];
const isLeap = (year: number) => year % 4 === 0 && (year % 100 !== 0 || year % 400 === 0);

export const daysInMonth = (year: number, month: number) =>
  month === 2 && isLeap(year) ? 29 : (MONTH_LENGTHS[month - 1] ?? 31);

/** Returns the day with which an ISO text begins, with or without a time after it; null if there is none. */
export function parseIsoDay(text: string | null | undefined): CalendarDay | null {
  const [, ...parts] = /^(\d{4})-(\d\d)-(\d\d)/.exec(text ?? '') ?? [];
  const [year = 0, month = 0, day = 0] = parts.map(Number);
  const exists = month >= 1 && month <= 12 && day >= 1 && day <= daysInMonth(year, month);
  return exists ? {year, month, day} : null;
}

const padded = (number: number, length: number) => String(number).padStart(length, '0');

export const toIsoDay = ({year, month, day}: CalendarDay) =>
  [padded(year, 4), padded(month, 2), padded(day, 2)].join('-');

export const clampDay = ({year, month, day}: CalendarDay): CalendarDay => ({
  year,
  month,
  day: Math.min(day, daysInMonth(year, month)),
});

export const yearsDown = (newest: number, oldest: number) =>
  Array.from({length: Math.max(0, newest - oldest + 1)}, (_, index) => newest - index);

/** The age from which a member may join. */
export const ADULT_AGE = 18;

/** Returns the latest birth year that a form offers. A member born at the end of that year may still be too young. */
export const newestBirthYear = (minimumAge: number, today = new Date()) => today.getFullYear() - minimumAge;
