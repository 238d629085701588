import {closesAt, opensAt} from './order';
import type {Election} from './records';
import {statusOf} from './statuses';

const MINUTE = 60_000;
const MOST_LOOKS = 10;

/** Returns when an election's status is due to change, or infinity if that isn't known. */
function nextChangeOf(election: Election) {
  const {group} = statusOf(election.status);
  if (group === 'closed') return Number.POSITIVE_INFINITY;
  return group === 'open' ? closesAt(election) : opensAt(election);
}

/**
 * Returns when an open page asks for the elections again, in milliseconds; null if nothing is due. The first request
 * comes within a minute after an opening or closing time, the next ones a minute apart, until the status has changed.
 * `share` is a random number from 0 to 1, so that a million phones don't ask at the same moment.
 */
export function msToNextRefresh(elections: readonly Election[], now: number, share: number): number | null {
  const looks = elections.flatMap(election => {
    const first = nextChangeOf(election) + share * MINUTE;
    const past = Math.max(0, Math.floor((now - first) / MINUTE) + 1);
    return past < MOST_LOOKS ? first + past * MINUTE : [];
  });
  const next = Math.min(...looks);
  return Number.isFinite(next) ? next : null;
}
