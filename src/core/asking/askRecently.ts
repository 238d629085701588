import {now} from '../clock';
import {whoseWork} from '../session/WorkOwner';

/** A page that comes back to the front asks nothing again that was asked less than this ago. */
const RECENT_MS = 30_000;
/** What several parts of the app want as they appear together is asked for once. */
export const TOGETHER_MS = 2000;

interface Asked {
  at: number;
  answer: Promise<unknown>;
}

let turn = '';
const asked = new Map<string, Asked>();

/**
 * Shares one answer between all who ask the same soon after another, whether it has come or is still on its way.
 * A question that failed is asked again, and nothing is remembered for the next member.
 */
export function askRecently<Answer>(
  name: string,
  ask: () => Promise<Answer>,
  withinMs = RECENT_MS,
): Promise<Answer> {
  const current = whoseWork().turn;
  if (current !== turn) asked.clear();
  turn = current;

  const earlier = asked.get(name);
  // A clock that was put back would else keep an answer for hours.
  const age = earlier ? Math.abs(now() - earlier.at) : Number.POSITIVE_INFINITY;
  if (earlier && age < withinMs) return earlier.answer as Promise<Answer>;

  const mine = {at: now(), answer: ask()};
  asked.set(name, mine);
  mine.answer.catch(() => {
    if (asked.get(name) === mine) asked.delete(name);
  });
  return mine.answer;
}

/** The next who asks gets a new answer: to this question, or to all when the member refreshes a page. */
export function forgetRecent(name?: string) {
  if (name === undefined) asked.clear();
  else asked.delete(name);
}
