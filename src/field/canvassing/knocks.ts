import {now as clockNow} from '../../core/clock';
import type {NewQueueJob, QueueJob} from '../../core/queue/jobQueue';
import {asText} from '../../core/readers';
import type {LocationFix} from '../location';
import type {LocalKnock} from './doorRules';
import {OUTCOME_WORDS, type Outcome, type WalkListDoor} from './records';

export const CANVASS_JOB = 'canvass.attempt';
export const MAX_NOTE_LENGTH = 500;

interface Knock {
  doorId: string;
  outcome: Outcome;
  note?: string;
  /** The chosen answer for each question's id. */
  answers?: Record<string, string>;
  location?: LocationFix | null;
  clientRef?: string;
  at?: Date;
}

/** An id by which the server recognises a knock that arrives twice. */
export function newClientRef(now = clockNow(), random = Math.random) {
  const tail = Math.floor(random() * 36 ** 8).toString(36);
  return `cv-${now.toString(36)}-${tail.padStart(8, '0')}`;
}

/** Rounds to about a kilometre: enough for the coordinators, and too little to follow the canvasser. */
export function roughLocation(fix: LocationFix | null | undefined) {
  if (!fix || !Number.isFinite(fix.lat) || !Number.isFinite(fix.lng)) return null;
  const rough = (degrees: number) => Math.round(degrees * 100) / 100;
  return {lat: rough(fix.lat), lng: rough(fix.lng)};
}

export function attemptBody({doorId, outcome, note = '', answers = {}, location, clientRef, at}: Knock) {
  const trimmedNote = note.trim().slice(0, MAX_NOTE_LENGTH);
  const givenAnswers = Object.entries(answers).flatMap(([questionId, choice]) =>
    choice ? {questionId, choice} : [],
  );
  const area = roughLocation(location);
  return {
    clientRef: clientRef ?? newClientRef(),
    doorId,
    outcome,
    attemptedAt: (at ?? new Date(clockNow())).toISOString(),
    ...(trimmedNote && {note: trimmedNote}),
    ...(givenAnswers.length && {answers: givenAnswers}),
    ...(area && {location: area}),
  };
}

export const knockJob = (
  listId: string,
  door: Pick<WalkListDoor, 'id' | 'name'>,
  attempt: ReturnType<typeof attemptBody>,
): NewQueueJob => ({
  kind: CANVASS_JOB,
  method: 'POST',
  path: '/canvass/attempts',
  fields: attempt,
  signed: false,
  label: `${door.name} · ${OUTCOME_WORDS[attempt.outcome]}`,
  meta: {listId, doorId: door.id},
});

/** Returns what this phone's own knocks say about a list's doors, without refused ones. */
export const localKnocks = (jobs: readonly QueueJob[], listId: string): LocalKnock[] =>
  jobs
    .filter(({kind, rejected, meta}) => kind === CANVASS_JOB && !rejected && meta.listId === listId)
    .map(({fields}) => ({
      doorId: asText(fields.doorId),
      outcome: asText(fields.outcome),
      at: asText(fields.attemptedAt),
    }));
