import {validDate} from '../i18n/dates';
import type {Election} from './records';
import {timelineOf, votingClosesOf, votingOpensOf} from './votingTimes';

const timeOf = (value: unknown, ifUnknown: number) => validDate(value)?.getTime() ?? ifUnknown;

/** `opensAt` and `closesAt` return when voting opens or closes, for sorting. By default, unknown times come last. */
export const opensAt = (election: Election, ifUnknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingOpensOf(timelineOf(election)), ifUnknown);
export const closesAt = (election: Election, ifUnknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingClosesOf(timelineOf(election)), ifUnknown);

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
