import {useEffect, useRef, useState} from 'react';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {createUntil} from '../../../core/session/createUntil';
import type {Candidate} from '../records';
import {type FigureTexts, figuresFields, parseCount, readFigures, sumCheck} from './figures';

interface Typed {
  texts: FigureTexts;
  /** The job whose figures she was correcting. */
  putBack: string | null;
}

/** What was typed and not sent. It outlives its page: a tap on the tab closes that, and so does a new photo. */
const useTyped = createUntil<Record<string, Typed | undefined>>('signOut')(() => ({}));

/**
 * What the agent has typed from the paper, kept under a name until it is sent. Figures that haven't arrived come back
 * into the fields: refused ones to be corrected, and those that wait for signal to go by SMS.
 */
export function useFigures(
  name: string | null,
  candidates: readonly Candidate[],
  figuresJob: QueueJob | null,
) {
  const [typed] = useState(() => useTyped.getState()[name ?? '']);
  const [texts, setTexts] = useState<FigureTexts>(typed?.texts ?? {votes: {}, rejected: '', total: ''});
  const putBack = useRef(typed?.putBack ?? null);
  const keep = (kept?: Typed) => name && useTyped.setState({[name]: kept});
  const ids = candidates.map(({id}) => id);
  const latestIds = useRef(ids);
  latestIds.current = ids;
  const hasCandidates = ids.length > 0;
  useEffect(() => {
    if (!figuresJob || figuresJob.status === 'received') return;
    if (!hasCandidates || putBack.current === figuresJob.id) return;
    putBack.current = figuresJob.id;
    setTexts(figuresFields(latestIds.current, readFigures(figuresJob.fields)));
  }, [figuresJob, hasCandidates]);

  const counts = ids.map(id => parseCount(texts.votes[id]));
  const rejected = parseCount(texts.rejected);
  const total = parseCount(texts.total);
  const lines = ids.flatMap((candidateId, place) => {
    const votes = counts[place] ?? null;
    return votes === null ? [] : {candidateId, votes};
  });
  const isWhole = hasCandidates && lines.length === ids.length;
  return {
    texts,
    setTexts,
    type: (changes: Partial<FigureTexts>) => {
      const changed = {...texts, ...changes};
      setTexts(changed);
      keep({texts: changed, putBack: putBack.current});
    },
    noteSent: () => keep(),
    counts,
    rejected,
    total,
    check: sumCheck(counts, total),
    /** All of them, as they are sent; null while a number is missing. */
    whole:
      isWhole && rejected !== null && total !== null
        ? {lines, rejectedVotes: rejected, totalValidVotes: total}
        : null,
  };
}

export type Figures = ReturnType<typeof useFigures>;
