import type {QueueJob} from '../../../core/queue/jobQueue';
import type {TextKey} from '../../../i18n';
import {isRace, RACES, type Race, type StationRace} from '../records';
import type {ResultForm} from './ResultForm';
import '../../sending/texts';
import '../texts/forms';

/** The order in which a polling station counts its races. */
export const COUNTING_ORDER: readonly string[] = [
  'PRESIDENT',
  'MNA',
  'WOMAN_REP',
  'SENATOR',
  'GOVERNOR',
  'MCA',
] satisfies Race[];

const RACE_SHORT: Record<Race, TextKey> = {
  PRESIDENT: 'agent.race.president',
  MNA: 'agent.race.mp',
  WOMAN_REP: 'agent.race.womanRep',
  SENATOR: 'agent.race.senator',
  GOVERNOR: 'agent.race.governor',
  MCA: 'agent.race.mca',
};
export const shortRaceName = (race: string): TextKey | null => (isRace(race) ? RACE_SHORT[race] : null);

const placeInOrder = (race: string) => (isRace(race) ? COUNTING_ORDER.indexOf(race) : COUNTING_ORDER.length);
export const inCountingOrder = <Entry extends {race: string}>(races: readonly Entry[]) =>
  [...races].sort((one, other) => placeInOrder(one.race) - placeInOrder(other.race));

const UNDECIDED_STATUSES = ['RECEIVED', 'READING', 'READ', 'NEEDS_REVIEW'];
/** Whether the agent may still type the figures of a form with this status. */
export const canTypeFigures = (status: string | null | undefined) =>
  !status || UNDECIDED_STATUSES.includes(status);
export const isBeingRead = (status: string | undefined) => status === 'RECEIVED' || status === 'READING';
export const isSettled = (status: string | null | undefined) =>
  status === 'AGENT_CONFIRMED' || status === 'VERIFIED';

const reading = {label: 'agent.formStatus.reading', tone: 'amber'} as const;
const check = {label: 'agent.formStatus.check', tone: 'brand'} as const;
const notSent = {label: 'agent.job.notSent', tone: 'grey'} as const;
const STATUS_WORDS = {
  RECEIVED: reading,
  READING: reading,
  READ: check,
  NEEDS_REVIEW: check,
  AGENT_CONFIRMED: {label: 'agent.formStatus.confirmed', tone: 'ok'},
  VERIFIED: {label: 'agent.formStatus.verified', tone: 'ok'},
  REJECTED: {label: 'agent.formStatus.takeAgain', tone: 'warm'},
  SUPERSEDED: {label: 'agent.formStatus.replaced', tone: 'grey'},
} as const;
export const formStatusWords = (status: string | null) =>
  STATUS_WORDS[status as keyof typeof STATUS_WORDS] ?? notSent;

/**
 * Returns the status of a race's form: from the server's record of the race, or from its answer to the newest photo
 * if that is newer. Null while the photo is being sent, or when there is neither.
 */
export function formRowStatus({
  job,
  jobForm,
  race,
  recordLoadedAt,
  earlierIds = [],
}: {
  job: Pick<QueueJob, 'rejected' | 'lastAttemptAt' | 'meta'> | null;
  jobForm: Pick<ResultForm, 'id' | 'status'> | null;
  race: Pick<StationRace, 'formStatus' | 'formId'>;
  /** When the record of the race was loaded. */
  recordLoadedAt: number | null;
  /** The ids of the forms that earlier photos have made. */
  earlierIds?: readonly (string | undefined)[];
}): string | null {
  if (!job) return race.formStatus;
  if (!jobForm) return job.rejected ? race.formStatus : null;
  const isSameForm = race.formId === jobForm.id;
  // A record loaded while the photo was being sent still names the earlier form.
  const isFromBefore = race.formId !== null && [job.meta.formIdBefore, ...earlierIds].includes(race.formId);
  const isRecordNewer =
    recordLoadedAt !== null && recordLoadedAt > Date.parse(job.lastAttemptAt ?? '') && !isFromBefore;
  return race.formStatus && (isSameForm || isRecordNewer) ? race.formStatus : jobForm.status;
}

/** Returns the id of the form that a page follows. While a new photo is being sent, an earlier form doesn't count. */
export function formIdFor({
  loadedId,
  jobFormId,
  isPhotoOnItsWay,
  routeFormId,
  stationFormId,
}: Record<'loadedId' | 'jobFormId' | 'routeFormId' | 'stationFormId', string | null | undefined> & {
  isPhotoOnItsWay: boolean;
}): string | null {
  const earlier = isPhotoOnItsWay ? null : routeFormId || stationFormId;
  return loadedId || jobFormId || earlier || null;
}

export const SMS_AFTER_MS = 600_000;
export const SMS_AFTER_TYPED_MS = 180_000;

type JobTiming = Pick<QueueJob, 'status' | 'rejected' | 'createdAt'>;

/** Whether there was no connection for so long that the figures should go by SMS. */
export function shouldOfferSms({
  photoJob,
  figuresJob,
  areFiguresTyped,
  isReading,
  lastAnswerAt,
  openedAt,
  now,
}: {
  photoJob: JobTiming | null;
  figuresJob: JobTiming | null;
  areFiguresTyped: boolean;
  isReading: boolean;
  lastAnswerAt: number | null;
  openedAt: number;
  now: number;
}) {
  const hasFigures = areFiguresTyped || (figuresJob !== null && !figuresJob.rejected);
  const wait = hasFigures ? SMS_AFTER_TYPED_MS : SMS_AFTER_MS;
  const waitsTooLong = (job: JobTiming | null) =>
    job !== null && job.status !== 'received' && !job.rejected && now - Date.parse(job.createdAt) >= wait;
  if (waitsTooLong(photoJob) || waitsTooLong(figuresJob)) return true;
  if (figuresJob?.status === 'received') return false;
  return isReading && now - (lastAnswerAt ?? openedAt) >= wait;
}

/** "QM 123 P 120 85 3 R 4": the counts in the order of the candidates, then the rejected votes. */
export function smsText(
  stationCode: string,
  race: string,
  counts: readonly (number | null)[],
  rejected: number | null,
): string | null {
  const station = stationCode.trim();
  if (!isRace(race) || !station || !counts.length) return null;
  if ([...counts, rejected].includes(null)) return null;
  return ['QM', station, RACES[race].smsCode, ...counts, 'R', rejected].join(' ');
}

export const smsUrl = (shortCode: string, text: string) =>
  `sms:${shortCode.trim()}?body=${encodeURIComponent(text)}`;
