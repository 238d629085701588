import {useRef, useState} from 'react';
import {useAskAgain} from '../../core/asking/useAskAgain';
import {useInView} from '../../core/asking/useInView';
import {useRequest} from '../../core/asking/useRequest';
import {usePartingWord} from '../../core/session/partingWord';
import type {CastBody} from '../../elections';
import {tr} from '../../i18n';
import type {Outcome, Urn} from './Urn';
import '../texts/ballot';

const PACE = {firstMs: 5000, mostMs: 50_000};

/** Why a ballot wasn't cast, until the voter closes the message or its outcome is known. */
interface Problem {
  title: string;
  message: string;
  needsRecheck: boolean;
}

/** Casts a ballot and asks on until its outcome is certain. */
export function useCast(urn: Urn, onNotCast: () => void) {
  const [outcome, setOutcome] = useState<Outcome | null>(null);
  const [problem, setProblem] = useState<Problem | null>(null);
  const casting = useRequest();
  const looking = useRequest();
  const isUnknown = outcome?.state === 'unknown';
  const isUnknownNow = useRef(isUnknown);
  isUnknownNow.current = isUnknown;

  const mayBeRecorded = casting.busy || (outcome !== null && !isCertain(outcome));
  const receipt = outcome?.state === 'recorded' ? outcome.receipt : null;
  const standing = mayBeRecorded ? 'unknown' : 'notCast';
  const correctPartingWord = usePartingWord(receipt ? null : urn.partingWords[standing]);

  const settle = (news: Outcome) => {
    setOutcome(news);
    if (news.state !== 'notCast') return setProblem(null);
    const {title = tr('elections.ballot.notCast'), message, needsRecheck = false} = news;
    setProblem({title, message, needsRecheck});
    onNotCast();
  };
  const cast = async (ballot: CastBody) => {
    const news = await urn.cast(ballot);
    correctPartingWord(urn.partingWords[news.state]);
    return news;
  };
  const lookAgain = async () => {
    const news = await urn.lookAgain();
    // Several requests may be under way: an uncertain answer must not replace a certain one.
    if (isUnknownNow.current || isCertain(news)) settle(news);
  };
  const mustAsk = mayBeRecorded && !casting.busy;
  useInView(() => mustAsk && lookAgain());
  useAskAgain(mustAsk, lookAgain, PACE);

  return {
    cast: (ballot: CastBody) => void casting.send(() => cast(ballot), settle),
    isCasting: casting.busy,
    /** The ballot was sent, and nobody knows yet what became of it. */
    isUnknown,
    /** True while the ballot is being sent, and until its outcome is certain. */
    mayBeRecorded,
    lookAgain: () => void looking.send(lookAgain),
    isLooking: looking.busy,
    receipt,
    problem,
    forgetProblem: () => setProblem(null),
  };
}

/** True if this outcome can't change any more. */
const isCertain = (outcome: Outcome) =>
  outcome.state === 'recorded' || (outcome.state === 'notCast' && !outcome.mayComeLate);
