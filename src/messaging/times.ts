import {now} from '../core/clock';
import {tr} from '../i18n';
import {fmtDate, fmtEnglishDate, fmtEnglishDateTime, fmtTime, validDate} from '../i18n/dates';

const DAY = 86_400_000;

// All these texts are in English whatever the member's language, except `dayLabel`.

/** Returns how many days ago a time was, counted by midnights, not by 24 hours. */
function daysAgo(time: unknown) {
  const midnight = (value: number) => new Date(value).setHours(0, 0, 0, 0);
  return Math.round((midnight(now()) - midnight(validDate(time)?.getTime() ?? 0)) / DAY);
}

const isThisYear = (time: unknown) => validDate(time)?.getFullYear() === new Date(now()).getFullYear();

/** "09:05" for today, otherwise "5 Dec, 09:05". */
export const fmtStamp = (time: unknown) => (daysAgo(time) === 0 && fmtTime(time)) || fmtEnglishDateTime(time);

/** "09:05" for today, "Yesterday", otherwise "5 Dec", with the year if it's another one. */
export function fmtWhen(time: unknown) {
  const days = daysAgo(time);
  if (days === 0) return fmtTime(time) ?? '';
  return days === 1 ? 'Yesterday' : fmtEnglishDate(time, !isThisYear(time));
}

export function timeAgo(time: unknown) {
  const minutes = Math.floor((now() - (validDate(time)?.getTime() ?? 0)) / 60_000);
  if (minutes < 1) return 'just now';
  if (minutes < 60) return `${minutes}m ago`;
  if (minutes < 24 * 60) return `${Math.floor(minutes / 60)}h ago`;
  if (minutes < 7 * 24 * 60) return `${Math.floor(minutes / 60 / 24)}d ago`;
  return fmtEnglishDate(time);
}

/** Returns the name of a day above its messages, in the member's language. */
export function dayLabel(time: unknown) {
  const days = daysAgo(time);
  if (days === 0) return tr('common.today');
  return days === 1 ? tr('common.yesterday') : (fmtDate(time, !isThisYear(time)) ?? '');
}

/** True if a message is the first of its day. `before` is the time of the message above it. */
export const isFirstOfDay = (time: string, before: string | undefined) =>
  before === undefined || dayLabel(time) !== dayLabel(before);
