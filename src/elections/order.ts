import {validDate} from '../i18n/dates';
import type {Election} from './records';
import {timelineOf, votingClosesOf, votingOpensOf} from './votingTimes';

const timeOf = (value: unknown, unknown: number) => validDate(value)?.getTime() ?? unknown;

/** Return when voting opens or closes, in milliseconds. Unknown times come last. */
export const opensAt = (election: Election, unknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingOpensOf(timelineOf(election)), unknown);
export const closesAt = (election: Election, unknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingClosesOf(timelineOf(election)), unknown);

/** Returns a comparison for `sort`: by the first key, then by the next, the lowest first. */
export const by =
  <Item>(...keys: ((item: Item) => number)[]) =>
  (one: Item, other: Item) => {
    for (const key of keys) {
      const [first, second] = [key(one), key(other)];
      if (first !== second) return first - second;
    }
    return 0;
  };
