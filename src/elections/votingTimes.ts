import {now as clock} from '../core/clock';
import {tr} from '../i18n';
import {fmtDayTime, fmtTime, isSameDay, validDate} from '../i18n/dates';
import type {Election, ElectionTimeline} from './records';
import './texts/records';

export const timelineOf = (election: Pick<Election, 'timeline'> | null | undefined): ElectionTimeline =>
  election?.timeline ?? {};

export const votingOpensOf = (timeline: ElectionTimeline) =>
  timeline.votingOpens || timeline.votingStart || timeline.startDate || null;

export const votingClosesOf = (timeline: ElectionTimeline) =>
  timeline.votingCloses || timeline.votingEnd || timeline.endDate || null;

export const isToday = (value: unknown) => isSameDay(value, clock());

const MINUTE = 60_000;
const HOUR = 60 * MINUTE;
const DAY = 24 * HOUR;

/** Returns the time that is left. The last seconds count as a minute. */
export function timeLeft(until: unknown, now = clock()): string | null {
  const left = (validDate(until)?.getTime() ?? 0) - now;
  if (left <= 0) return null;
  const d = Math.floor(left / DAY);
  const h = Math.floor((left % DAY) / HOUR);
  const m = Math.floor((left % HOUR) / MINUTE);
  if (d > 0) return tr('elections.left.dh', {d, h});
  return h > 0 ? tr('elections.left.hm', {h, m}) : tr('elections.left.m', {m: Math.max(1, m)});
}

export function votingWindowOf(opens: unknown, closes: unknown): string {
  const [from, to] = [validDate(opens), validDate(closes)];
  if (isSameDay(from, to)) {
    return tr('elections.window.oneDay', {from: fmtTime(from), to: fmtTime(to)});
  }
  if (from) return tr('elections.window.opens', {when: fmtDayTime(from)});
  return to ? tr('elections.window.closes', {when: fmtDayTime(to)}) : tr('elections.window.notSet');
}
