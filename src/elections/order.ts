import {validDate} from '../i18n/dates';
import type {Election} from './records';
import {timelineOf, votingClosesOf, votingOpensOf} from './votingTimes';

const timeOf = (value: unknown, unknown: number) => validDate(value)?.getTime() ?? unknown;

/** When voting opens or closes, in milliseconds. What isn't known comes after everything that is. */
export const opensAt = (election: Election, unknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingOpensOf(timelineOf(election)), unknown);
export const closesAt = (election: Election, unknown = Number.POSITIVE_INFINITY) =>
  timeOf(votingClosesOf(timelineOf(election)), unknown);

/** Compares by one key after another, the least first; equal ones keep their order. */
export const by =
  <Item>(...keys: ((item: Item) => number)[]) =>
  (one: Item, other: Item) => {
    for (const key of keys) {
      const [first, second] = [key(one), key(other)];
      if (first !== second) return first - second;
    }
    return 0;
  };
