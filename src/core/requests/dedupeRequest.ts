import {now} from '../clock';
import {currentOwner} from '../session/WorkOwner';

/** A page that comes back into view doesn't repeat a request younger than this. */
const RECENT_MS = 30_000;
/**
 * Pass this as `withinMs` for data that must be new, but that several parts of the app request at the same moment: they
 * share one request.
 */
export const SAME_MOMENT_MS = 2000;

interface RecentRequest {
  at: number;
  answer: Promise<unknown>;
}

let turn = '';
const recentRequests = new Map<string, RecentRequest>();

/**
 * Shares one request between all callers that need the same data within `withinMs`, whether the response has come yet
 * or not. A failed request is repeated, and nothing is remembered for the next member.
 */
export function dedupeRequest<Answer>(
  name: string,
  ask: () => Promise<Answer>,
  withinMs = RECENT_MS,
): Promise<Answer> {
  const current = currentOwner().turn;
  if (current !== turn) recentRequests.clear();
  turn = current;

  const earlier = recentRequests.get(name);
  // Without `abs`, an old response would count as recent for hours after the clock was set back.
  const age = earlier ? Math.abs(now() - earlier.at) : Number.POSITIVE_INFINITY;
  if (earlier && age < withinMs) return earlier.answer as Promise<Answer>;

  const thisRequest = {at: now(), answer: ask()};
  recentRequests.set(name, thisRequest);
  thisRequest.answer.catch(() => {
    if (recentRequests.get(name) === thisRequest) recentRequests.delete(name);
  });
  return thisRequest.answer;
}

/** Makes the next `dedupeRequest` send a new request: for this name or, when the member refreshes a page, for all. */
export function forgetRecentAnswers(name?: string) {
  if (name === undefined) recentRequests.clear();
  else recentRequests.delete(name);
}
