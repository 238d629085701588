import {useEffect, useRef, useState} from 'react';
import type {QueueJob} from '../../../core/queue/jobQueue';
import type {Candidate} from '../records';
import {type FigureTexts, figuresFields, parseCount, readFigures, sumCheck} from './figures';

/**
 * What the agent has typed from the paper. Figures that haven't arrived come back into the fields: refused ones to be
 * corrected, and those that wait for signal to go by SMS.
 */
export function useFigures(candidates: readonly Candidate[], figuresJob: QueueJob | null) {
  const [texts, setTexts] = useState<FigureTexts>({votes: {}, rejected: '', total: ''});
  const putBack = useRef<string | null>(null);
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
