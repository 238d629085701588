import {ApiError, mayHaveHappened} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import type {CastBody} from '../../elections';
import {type TextKey, tr} from '../../i18n';
import {validDate} from '../../i18n/dates';
import type {Outcome} from './BallotBox';
import '../texts/ballot';
import '../texts/receipts';

/** Phone and server may disagree by this much about the time of a cast. */
const MAX_CLOCK_DIFFERENCE_MS = 15_000;
/** How long a ballot whose response was lost may still take to be recorded. */
const MAX_DELAY_MS = 3000;

const wait = (ms: number) => new Promise(resolve => setTimeout(resolve, ms));

/** Returns milder words than "not cast" after a timeout or a response without codes: the ballot may still arrive. */
export const notArrivedYet = (failure: unknown) =>
  failure === null || (failure instanceof ApiError && failure.code === 'timeout')
    ? {title: tr('elections.ballot.notArrived'), message: tr('elections.ballot.notArrivedBody')}
    : null;

/** Remembers the ballots sent from one page: after a lost response the voter may change her mind and send another. */
export function sentBallots() {
  const sent: {ballot: string; at: number; refused: boolean}[] = [];
  return {
    add: (ballot: CastBody) => sent.push({ballot: JSON.stringify(ballot), at: now(), refused: false}),
    /** Notes whether the last ballot was clearly refused. */
    noteFailure(error: unknown) {
      const last = sent.at(-1);
      if (last) last.refused = !mayHaveHappened(error);
    },
    /** Call this before sending the last ballot again: this time the server may accept it. */
    noteRetry() {
      const last = sent.at(-1);
      if (last) last.refused = false;
    },
    /** Lets a status request notice that another ballot was sent meanwhile: its answer may then be about either. */
    count: () => sent.length,
    /** True if none of the ballots can have been recorded. */
    areAllRefused: () => sent.every(({refused}) => refused),
    /**
     * Returns a warning if the recorded vote, cast at `castAt`, is or may be an earlier ballot than the one just sent:
     * the server records only the first that arrives.
     */
    warningFor(castAt: string | null): TextKey | null {
      const time = validDate(castAt)?.getTime();
      const possible = sent.filter(
        ({refused, at}) => !refused && (time === undefined || at <= time + MAX_CLOCK_DIFFERENCE_MS),
      );
      const ballots = new Set(possible.map(({ballot}) => ballot));
      if (!ballots.has(sent.at(-1)!.ballot)) return 'elections.ballot.earlierOne';
      return ballots.size > 1 ? 'elections.ballot.oneOfThem' : null;
    },
  };
}

/** Asks whether a ballot was recorded. If not, asks again after a moment, unless the server clearly refused it. */
export async function askTwice(ask: () => Promise<Outcome>, failure: unknown): Promise<Outcome> {
  const outcome = await ask();
  if (outcome.state !== 'notCast' || !mayHaveHappened(failure)) return outcome;
  await wait(MAX_DELAY_MS);
  return ask();
}
