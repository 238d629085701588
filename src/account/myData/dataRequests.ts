import {apiClient} from '../../core/api/apiClient';
import {asList, asRecord, asText, textOrNull} from '../../core/readers';
import {fmtEnglishDate} from '../../i18n/dates';

/** A request by the member about her data. */
export interface DataRequest {
  id: string;
  reference: string;
  title: string;
  status: string;
  dueAt: string | null;
  /** The organisation's answer. */
  letter: string | null;
}

const STATUS_WORDS: Record<string, string> = {
  OPEN: 'Received',
  IN_PROGRESS: 'Being handled',
  COMPLETED: 'Answered',
  REFUSED: 'Refused',
  WITHDRAWN: 'Withdrawn',
};

export function readDataRequest(answer: unknown): DataRequest {
  const {id, reference, typeLabel, status, clock, letter} = asRecord(answer);
  return {
    id: asText(id),
    reference: asText(reference),
    title: asText(typeLabel),
    status: asText(status),
    dueAt: textOrNull(asRecord(clock).dueAt),
    letter: textOrNull(letter),
  };
}

export const readDataRequests = async () =>
  asList(await apiClient.getMyDataRequests(), 'items').map(readDataRequest);

/** Returns a line such as "Being handled · by 5 Mar 2026". Once there is an answer, the date is left out. */
export function statusLine({status, dueAt, letter}: DataRequest) {
  const statusWord = STATUS_WORDS[status] ?? status;
  return dueAt && !letter ? `${statusWord} · by ${fmtEnglishDate(dueAt, true)}` : statusWord;
}
