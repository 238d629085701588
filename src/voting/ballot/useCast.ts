import {useRef, useState} from 'react';
import {useRequest} from '../../core/asking/useRequest';
import {usePartingWord} from '../../core/session/partingWord';
import type {CastBody} from '../../elections';
import {tr} from '../../i18n';
import type {CastReceipt} from './castReceipt';
import type {Outcome, Urn} from './Urn';
import {useAskAgain} from './useAskAgain';
import '../texts/ballot';

/** Why a ballot wasn't cast. */
interface Problem {
  title: string;
  message: string;
  needsRecheck: boolean;
  /** She has read it. From then on a ballot that comes late after all is looked for. */
  onRead: () => void;
}

/** What becomes of a ballot once it is sent. */
export function useCast(urn: Urn, onNotCast: () => void) {
  const [isUnknown, setIsUnknown] = useState(false);
  const [mayComeLate, setMayComeLate] = useState(false);
  const [receipt, setReceipt] = useState<CastReceipt | null>(null);
  const [problem, setProblem] = useState<Problem | null>(null);
  const casting = useRequest();
  const looking = useRequest();
  const latest = useRef({casts: 0, isUnknown});
  latest.current.isUnknown = isUnknown;

  const mayBeRecorded = isUnknown || mayComeLate;
  const standing = casting.busy || mayBeRecorded ? 'unknown' : 'notCast';
  const correctPartingWord = usePartingWord(receipt ? null : urn.partingWords[standing]);

  const settle = (outcome: Outcome) => {
    setIsUnknown(outcome.state === 'unknown');
    if (outcome.state === 'recorded') setReceipt(outcome.receipt);
    if (outcome.state !== 'notCast') return;
    const {title = tr('elections.ballot.notCast'), message, needsRecheck = false} = outcome;
    setProblem({title, message, needsRecheck, onRead: () => setMayComeLate(outcome.mayComeLate ?? false)});
    onNotCast();
  };
  const cast = async (ballot: CastBody) => {
    latest.current.casts += 1;
    const outcome = await urn.cast(ballot);
    correctPartingWord(urn.partingWords[outcome.state]);
    return outcome;
  };
  const lookAgain = async () => {
    const {casts} = latest.current;
    const outcome = await urn.lookAgain();
    // Several looks may be on their way: the first that knows counts, unless another ballot was sent since it began.
    const isWanted = latest.current.isUnknown && latest.current.casts === casts;
    if (isWanted || outcome.state === 'recorded') settle(outcome);
  };
  useAskAgain(mayBeRecorded && !receipt && !casting.busy, lookAgain);

  return {
    cast: (ballot: CastBody) => void casting.send(() => cast(ballot), settle),
    isCasting: casting.busy,
    /** The ballot was sent, and nobody knows yet what became of it. */
    isUnknown,
    /** That, or the server has none of it yet. */
    mayBeRecorded,
    lookAgain: () => void looking.send(lookAgain),
    isLooking: looking.busy,
    receipt,
    problem,
    forgetProblem: () => setProblem(null),
  };
}
