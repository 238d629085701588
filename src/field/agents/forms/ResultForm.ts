import type {QueueJob} from '../../../core/queue/jobQueue';
import {asList, asNumber, asRecord, asText, textOrNull} from '../../../core/readers';
import {answerOf} from '../jobs';
import type {Candidate} from '../records';
import {type FormFigures, readFigures} from './figures';

/** One result form, as the server knows it. */
export interface ResultForm {
  id: string;
  status: string;
  photoUrl: string | null;
  /** The candidates, with the votes that were read from the photo. */
  lines: (Candidate & {aiVotes: number | null})[];
  /** The figures that were read from the photo. */
  readerFigures: FormFigures | null;
  agentFigures: FormFigures | null;
  comparison: string | null;
  /** The server's own words on how the form was checked. */
  howChecked: string;
  /** The checks that the photo failed. */
  faults: string[];
  registeredVoters: number | null;
}

export function readForm(answer: unknown): ResultForm | null {
  const form = asRecord(answer);
  if (typeof form.id !== 'string') return null;
  return {
    id: form.id,
    status: asText(form.status),
    photoUrl: textOrNull(form.photoUrl),
    lines: asList(form.lines)
      .map(asRecord)
      .map(({candidateId, candidateName, partyAbbrev, aiVotes}) => ({
        id: asText(candidateId),
        name: asText(candidateName),
        partyAbbrev: asText(partyAbbrev),
        aiVotes: asNumber(aiVotes),
      }))
      .filter(({id}) => id),
    readerFigures: readFigures(form.readerFigures),
    agentFigures: readFigures(form.agentFigures),
    comparison: textOrNull(form.comparison),
    howChecked: asText(form.howChecked),
    faults: asList(form.checks)
      .map(asRecord)
      .filter(({ok}) => ok !== true)
      .map(({detail}) => asText(detail)),
    registeredVoters: asNumber(form.registeredVoters),
  };
}

/** Returns the form from the server's answer to a photo or to figures. */
export const formOf = (job: QueueJob | null) => readForm(answerOf(job));
