import {closesAt, opensAt} from './order';
import type {Election} from './records';
import {statusOf} from './statuses';

const MINUTE = 60_000;
const MAX_REQUESTS = 10;

/** Returns when an election's status is due to change, or infinity if that isn't known. */
function nextChangeOf(election: Election) {
  const {group} = statusOf(election.status);
  if (group === 'closed') return Number.POSITIVE_INFINITY;
  return group === 'open' ? closesAt(election) : opensAt(election);
}

/**
 * Returns the time at which an open page asks for the elections again, or null if nothing is due. The first request
 * comes within a minute after an opening or closing time. Until the status has changed, up to nine more follow, a
 * minute apart. `jitter` is a random number from 0 to 1, so that a million phones don't ask at the same moment.
 */
export function nextRefreshTime(elections: readonly Election[], now: number, jitter: number): number | null {
  const times = elections.flatMap(election => {
    const first = nextChangeOf(election) + jitter * MINUTE;
    const requestsSoFar = Math.max(0, Math.floor((now - first) / MINUTE) + 1);
    return requestsSoFar < MAX_REQUESTS ? first + requestsSoFar * MINUTE : [];
  });
  const next = Math.min(...times);
  return Number.isFinite(next) ? next : null;
}
