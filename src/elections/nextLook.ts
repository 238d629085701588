import {closesAt, opensAt} from './order';
import type {Election} from './records';
import {statusOf} from './statuses';

const MINUTE = 60_000;
const MOST_LOOKS = 10;

/** When an election's status is due to change, as far as it tells. */
function turnOf(election: Election) {
  const {group} = statusOf(election.status);
  if (group === 'closed') return Number.POSITIVE_INFINITY;
  return group === 'open' ? closesAt(election) : opensAt(election);
}

/**
 * When an open page looks again where elections stand, in milliseconds; null when nothing is due. The first look comes
 * at some moment in the minute after an opening or closing time, the next ones each a minute later, until the status
 * has followed. `share` of a minute is each phone's own, from 0 to 1, so that a million of them don't ask at once.
 */
export function nextLook(elections: readonly Election[], now: number, share: number): number | null {
  const looks = elections.flatMap(election => {
    const first = turnOf(election) + share * MINUTE;
    const past = Math.max(0, Math.floor((now - first) / MINUTE) + 1);
    return past < MOST_LOOKS ? first + past * MINUTE : [];
  });
  const next = Math.min(...looks);
  return Number.isFinite(next) ? next : null;
}
