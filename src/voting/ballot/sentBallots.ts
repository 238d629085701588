import {ApiError, mayHaveHappened} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import type {CastBody} from '../../elections';
import {type TextKey, tr} from '../../i18n';
import {validDate} from '../../i18n/dates';
import type {Outcome} from './Urn';
import '../texts/ballot';
import '../texts/receipts';

/** Phone and server may differ by this much. */
const CLOCKS_DIFFER_MS = 15_000;
/** A ballot whose answer was lost may still be on its way into the urn. */
const ARRIVES_WITHIN_MS = 3000;

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

/** A server that is so slow, or has taken the ballot, may still be at work on it: to say "not cast" would be a guess. */
export const notArrivedYet = (failure: unknown) =>
  failure === null || (failure instanceof ApiError && failure.code === 'timeout')
    ? {title: tr('elections.ballot.notArrived'), message: tr('elections.ballot.notArrivedBody')}
    : null;

/** The ballots that were sent from one page: after a lost answer she may have changed her mind and sent another. */
export function sentBallots() {
  const sent: {ballot: string; at: number; refused: boolean}[] = [];
  return {
    add: (ballot: CastBody) => sent.push({ballot: JSON.stringify(ballot), at: now(), refused: false}),
    /** Notes how the last one failed. */
    noteFailure(error: unknown) {
      const last = sent.at(-1);
      if (last) last.refused = !mayHaveHappened(error);
    },
    /** The last one goes out once more, and this time it may be taken. */
    reopen() {
      const last = sent.at(-1);
      if (last) last.refused = false;
    },
    /** Once another was sent, a look that began before can't tell which of them was recorded: that one's answer can. */
    count: () => sent.length,
    /** None of them can have been recorded. */
    areAllRefused: () => sent.every(({refused}) => refused),
    /**
     * What she must know of the vote that stands, by when it was cast: one that was sent before may have come late and
     * kept out the ballot just sent. Often nobody can tell then which of them it is.
     */
    doubtOf(castAt: string | null): TextKey | null {
      const time = validDate(castAt)?.getTime();
      const possible = sent.filter(
        ({refused, at}) => !refused && (time === undefined || at <= time + CLOCKS_DIFFER_MS),
      );
      const ballots = new Set(possible.map(({ballot}) => ballot));
      if (!ballots.has(sent.at(-1)!.ballot)) return 'elections.ballot.earlierOne';
      return ballots.size > 1 ? 'elections.ballot.oneOfThem' : null;
    },
  };
}

/** Asks what became of a ballot and, unless the server refused it, once more before it counts as not cast. */
export async function lookTwice(look: () => Promise<Outcome>, failure: unknown): Promise<Outcome> {
  const outcome = await look();
  if (outcome.state !== 'notCast' || !mayHaveHappened(failure)) return outcome;
  await wait(ARRIVES_WITHIN_MS);
  return look();
}
