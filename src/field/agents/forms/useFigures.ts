import {useEffect, useRef, useState} from 'react';
import type {QueueJob} from '../../../core/queue/jobQueue';
import type {Candidate} from '../records';
import {type FigureTexts, figuresFields, parseCount, readFigures, sumCheck} from './figures';

/** What the agent has typed from the paper. Refused figures come back into the fields, to be corrected. */
export function useFigures(candidates: readonly Candidate[], refusedJob: QueueJob | null) {
  const [texts, setTexts] = useState<FigureTexts>({votes: {}, rejected: '', total: ''});
  const putBack = useRef<string | null>(null);
  const ids = candidates.map(({id}) => id);
  const latestIds = useRef(ids);
  latestIds.current = ids;
  const hasCandidates = ids.length > 0;
  useEffect(() => {
    if (!refusedJob || !hasCandidates || putBack.current === refusedJob.id) return;
    putBack.current = refusedJob.id;
    setTexts(figuresFields(latestIds.current, readFigures(refusedJob.fields)));
  }, [refusedJob, hasCandidates]);

  const counts = ids.map(id => parseCount(texts.votes[id]));
  const rejected = parseCount(texts.rejected);
  const total = parseCount(texts.total);
  const check = sumCheck(counts, total);
  return {
    texts,
    setTexts,
    counts,
    rejected,
    total,
    check,
    isComplete: hasCandidates && check.matches !== null && rejected !== null,
  };
}

export type Figures = ReturnType<typeof useFigures>;
