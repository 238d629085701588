import {useDraft} from '../../../core/storage/useDraft';
import type {Candidate} from '../records';
import {type FigureTexts, type FormFigures, figureTexts, parseCount, sumCheck} from './figures';

const NOTHING_TYPED: {texts: FigureTexts | null} = {texts: null};

/**
 * Holds the figures that an agent types from the paper. They are saved on the phone under `name` until they are sent or
 * cleared. Before she types, the fields show the `known` figures.
 */
export function useFigures(name: string, candidates: readonly Candidate[], known: FormFigures | null) {
  const {value, openDraft} = useDraft(`figures.${name}`, NOTHING_TYPED);
  const draft = openDraft();
  const ids = candidates.map(({id}) => id);
  const texts = value.texts ?? figureTexts(ids, known);

  const counts = ids.map(id => parseCount(texts.votes[id]));
  const rejected = parseCount(texts.rejected);
  const total = parseCount(texts.total);
  const lines = ids.flatMap((candidateId, place) => {
    const votes = counts[place] ?? null;
    return votes === null ? [] : {candidateId, votes};
  });
  const hasAllVotes = ids.length > 0 && lines.length === ids.length;
  return {
    texts,
    type: (changes: Partial<FigureTexts>) => draft.change({texts: {...texts, ...changes}}),
    clear: draft.clear,
    counts,
    rejected,
    total,
    check: sumCheck(counts, total),
    /** All figures, ready to be sent; null while a number is missing. */
    complete:
      hasAllVotes && rejected !== null && total !== null
        ? {lines, rejectedVotes: rejected, totalValidVotes: total}
        : null,
  };
}

export type Figures = ReturnType<typeof useFigures>;
