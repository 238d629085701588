import {useRef, useState} from 'react';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRequest} from '../../core/requests/useRequest';
import {useRetryWhile} from '../../core/requests/useRetryWhile';
import {useSignOutNotice} from '../../core/session/signOutNotice';
import type {CastBody} from '../../elections';
import {tr} from '../../i18n';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import type {BallotBox, Outcome} from './BallotBox';
import '../texts/ballot';

const PACE = {firstMs: 5000, maxMs: 50_000};

/** Says why a ballot wasn't cast, until the voter closes the message or another outcome comes. */
interface Problem {
  title: string;
  message: string;
  needsRecheck: boolean;
}

/** Casts a ballot, and asks the server what became of it until that is certain. */
export function useCast(ballotBox: BallotBox, onNotCast: () => void) {
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const [problem, setProblem] = useState<Problem | null>(null);
  const castRequest = useRequest();
  const checkRequest = useRequest();
  const isOutcomeUnknown = outcome?.state === 'unknown';
  const isOutcomeUnknownNow = useRef(isOutcomeUnknown);
  isOutcomeUnknownNow.current = isOutcomeUnknown;

  const mayBeRecorded = castRequest.busy || (outcome !== null && !isCertain(outcome));
  const receipt = outcome?.state === 'recorded' ? outcome.receipt : null;
  const state = mayBeRecorded ? 'unknown' : 'notCast';
  const correctNotice = useSignOutNotice(receipt ? null : ballotBox.signOutNotices[state]);

  const settle = (latest: Outcome) => {
    setOutcome(latest);
    if (latest.state !== 'notCast') return setProblem(null);
    const {title = tr('elections.ballot.notCast'), message, needsRecheck = false} = latest;
    setProblem({title, message, needsRecheck});
    onNotCast();
  };
  const cast = async (ballot: CastBody) => {
    const latest = await ballotBox.cast(ballot);
    // If the session ended during the cast, the sign-in page now says what became of the ballot.
    correctNotice(ballotBox.signOutNotices[latest.state]);
    return latest;
  };
  const checkAgain = async () => {
    const latest = await ballotBox.checkAgain();
    // Once an outcome is shown, only a certain one may replace it. Otherwise a late response could hide the receipt, and
    // each retry would reopen a message that the voter has closed.
    if (isOutcomeUnknownNow.current || isCertain(latest)) settle(latest);
  };
  const mustAsk = mayBeRecorded && !castRequest.busy;
  const isVisible = useIsScreenVisible();
  const [isUpToDate, setIsUpToDate] = useState(true);
  if (isUpToDate && !isVisible) setIsUpToDate(false);
  useRefreshOnFocus(async () => {
    if (mustAsk) await checkAgain();
    setIsUpToDate(true);
  });
  useRetryWhile(mustAsk, checkAgain, PACE);

  return {
    cast: (ballot: CastBody) => void castRequest.send(() => cast(ballot), settle),
    isCasting: castRequest.busy,
    /** The ballot was sent, and nobody knows yet what became of it. */
    isOutcomeUnknown,
    /** False from when the voter leaves the page until she is back and the server has been asked again. */
    isUpToDate,
    /** True while the ballot is being sent, and until its outcome is certain. */
    mayBeRecorded,
    checkAgain: () => void checkRequest.send(checkAgain),
    isChecking: checkRequest.busy,
    receipt,
    problem,
    closeProblem: () => setProblem(null),
  };
}

/** True if this outcome can't change any more. */
const isCertain = (outcome: Outcome) =>
  outcome.state === 'recorded' || (outcome.state === 'notCast' && !outcome.mayComeLate);
