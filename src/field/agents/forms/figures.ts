import {asList, asNumber, asRecord, asText, isRecord} from '../../../core/readers';
import type {TextKey} from '../../../i18n';
import '../texts/forms';

/** The figures of one result form. A figure that nobody could read is null. */
export interface FormFigures {
  lines: {candidateId: string; votes: number | null}[];
  rejectedVotes: number | null;
  totalValidVotes: number | null;
}

export interface FigureTexts {
  /** Keyed by the candidates' ids. */
  votes: Record<string, string>;
  rejected: string;
  total: string;
}

const MAX_DIGITS = 6;
export const digitsOnly = (text: string) => text.replace(/[^0-9]/g, '').slice(0, MAX_DIGITS);

/** Returns a whole number of at least 0, or null for anything else. */
export function parseCount(value: unknown): number | null {
  if (value === null || value === undefined) return null;
  const text = String(value).replace(/[\s,]/g, '');
  if (!/^[0-9]+$/.test(text)) return null;
  return Number.isSafeInteger(Number(text)) ? Number(text) : null;
}

export function readFigures(value: unknown): FormFigures | null {
  if (!isRecord(value)) return null;
  return {
    lines: asList(value.lines)
      .map(asRecord)
      .map(({candidateId, votes}) => ({candidateId: asText(candidateId), votes: asNumber(votes)})),
    rejectedVotes: asNumber(value.rejectedVotes),
    totalValidVotes: asNumber(value.totalValidVotes),
  };
}

/** Returns the text of each field for these figures, empty where there is none. */
export function figureTexts(candidateIds: readonly string[], figures: FormFigures | null): FigureTexts {
  const votes = new Map(figures?.lines.map(line => [line.candidateId, asText(line.votes)]));
  return {
    votes: Object.fromEntries(candidateIds.map(id => [id, votes.get(id) ?? ''])),
    rejected: asText(figures?.rejectedVotes),
    total: asText(figures?.totalValidVotes),
  };
}

/** Adds up the candidates' votes. `matches` is null while a number is missing. */
export function sumCheck(counts: readonly (number | null)[], total: number | null) {
  const sum = counts.reduce<number>((subtotal, count) => subtotal + (count ?? 0), 0);
  return {sum, matches: total === null || counts.includes(null) ? null : sum === total};
}

export const sumCheckWords = ({matches}: {matches: boolean | null}): TextKey =>
  matches === null ? 'agent.sum.fillAll' : matches ? 'agent.sum.ok' : 'agent.sum.bad';

/** Returns a number pad's text after a key was pressed. */
export function padPress(text: string, key: string): string {
  if (key === 'clear') return '';
  if (key === 'back') return text.slice(0, -1);
  if (text.length >= MAX_DIGITS) return text;
  return text === '0' ? key : text + key;
}
