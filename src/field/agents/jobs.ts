import {now} from '../../core/clock';
import {KEEP_RECEIVED_MS, type NewQueueJob, type QueueFile, type QueueJob} from '../../core/queue/jobQueue';
import {asRecord, isRecord} from '../../core/readers';
import type {FormFigures} from './forms/figures';
import type {StationRace} from './records';

export const JOB = {
  checkIn: 'mon.checkin',
  turnout: 'mon.turnout',
  form: 'mon.form',
  formConfirm: 'mon.form.confirm',
  incident: 'mon.incident',
  incidentMedia: 'mon.incident.media',
} as const;

export const isAgentJob = ({kind}: Pick<QueueJob, 'kind'>) => kind.startsWith('mon.');

export const FORM_ID_PLACEHOLDER = ':formId';
export const INCIDENT_ID_PLACEHOLDER = ':incidentId';

export interface CheckInPayload {
  postingId: string;
  kind: string;
  at: string;
  lat: number | null;
  lng: number | null;
  accuracyM: number | null;
}

export interface TurnoutPayload {
  postingId: string;
  votersSoFar: number;
  at: string;
}

export interface ResultFormPayload {
  postingId: string;
  race: string;
  level: 'STATION';
  formType: string;
  areaCode: string;
}

export interface FormConfirmPayload extends FormFigures {
  registeredVoters?: number | null;
  /** The agent typed these without seeing what was read from the photo. */
  beforeReading?: boolean;
}

export interface IncidentPayload {
  category: string;
  severity: string;
  title: string;
  description?: string;
  stationCode: string | null;
  postingId: string;
  occurredAt: string;
}

/** A photo or video that belongs to an incident. */
export interface DraftMedia {
  uri: string;
  type: 'image/jpeg' | 'video/mp4';
  kind: 'PHOTO' | 'VIDEO';
}

/** Which form the figures belong to: one that the server has, or one whose photo is still being sent. */
export type FiguresTarget = {electionId: string; formType: string; race: string; postingId?: string} & (
  | {id: string}
  | {afterJobId: string}
);

/** Returns a flat body: lists, records and undefined are left out, null stays. */
const flat = (payload: object) =>
  Object.fromEntries(
    Object.entries(payload).filter(
      ([, value]) => value === null || ['string', 'number', 'boolean'].includes(typeof value),
    ),
  );

const report = (job: Omit<NewQueueJob, 'method' | 'signed'>): NewQueueJob => ({
  method: 'POST',
  signed: true,
  ...job,
});
const electionPath = (electionId: string, what: string) =>
  `/monitoring/elections/${encodeURIComponent(electionId)}/${what}`;

const CHECK_IN_LABELS: Record<string, string> = {
  ARRIVED: 'Arrived',
  OPENED: 'Opened',
  CLOSED: 'Closed',
  LEFT: 'Left',
};

export const checkInJob = (electionId: string, payload: CheckInPayload, where: string) =>
  report({
    kind: JOB.checkIn,
    path: electionPath(electionId, 'check-ins'),
    fields: flat(payload),
    label: `${CHECK_IN_LABELS[payload.kind] ?? 'Check-in'} · ${where}`,
    meta: {electionId, postingId: payload.postingId},
  });

export const turnoutJob = (electionId: string, payload: TurnoutPayload, where: string) =>
  report({
    kind: JOB.turnout,
    path: electionPath(electionId, 'turnout'),
    fields: flat(payload),
    label: `Turnout ${payload.votersSoFar} · ${where}`,
    meta: {electionId, postingId: payload.postingId},
  });

export const formJob = (
  electionId: string,
  payload: ResultFormPayload,
  photo: Pick<QueueFile, 'uri' | 'type'>,
  where: string,
  /** The id of the form that the server already has for this race. */
  formIdBefore: string | null = null,
) => {
  const {race, areaCode, formType, postingId} = payload;
  return report({
    kind: JOB.form,
    path: electionPath(electionId, 'forms'),
    fields: flat(payload),
    files: [{...photo, field: 'photo', name: `form-${formType}-${areaCode}.jpg`}],
    label: `Form ${formType} · ${where}`,
    meta: {electionId, race, areaCode, formType, postingId, formIdBefore},
  });
};

export function formConfirmJob(
  target: FiguresTarget,
  {lines, rejectedVotes, totalValidVotes, registeredVoters, beforeReading}: FormConfirmPayload,
  where: string,
  photoJobId?: string,
) {
  const {electionId, formType, race, postingId} = target;
  const isFormKnown = 'id' in target;
  const formId = isFormKnown ? encodeURIComponent(target.id) : FORM_ID_PLACEHOLDER;
  return report({
    kind: JOB.formConfirm,
    path: `/monitoring/forms/${formId}/confirm`,
    fields: {
      lines: lines.map(({candidateId, votes}) => ({candidateId, votes})),
      rejectedVotes,
      totalValidVotes,
      ...(registeredVoters != null && {registeredVoters}),
      ...(beforeReading && {beforeReading}),
    },
    label: `Numbers ${formType} · ${where}`,
    meta: {
      electionId,
      race,
      postingId,
      ...(isFormKnown ? {formId: target.id, photoJobId} : {photoJobId: target.afterJobId}),
      ...(beforeReading && {beforeReading}),
    },
    ...(!isFormKnown && {after: {jobId: target.afterJobId, idPath: 'id', placeholder: FORM_ID_PLACEHOLDER}}),
  });
}

export const incidentJob = (
  electionId: string,
  payload: IncidentPayload,
  mediaCount: number,
  where: string,
) =>
  report({
    kind: JOB.incident,
    path: electionPath(electionId, 'incidents'),
    fields: flat(payload),
    label: `${payload.title} · ${where}`,
    meta: {electionId, where, mediaCount},
  });

/** `number` counts the incident's photos and videos from 1. */
const incidentMediaJob = (
  incidentJobId: string,
  {uri, type, kind}: DraftMedia,
  number: number,
  where: string,
) =>
  report({
    kind: JOB.incidentMedia,
    path: `/monitoring/incidents/${INCIDENT_ID_PLACEHOLDER}/media`,
    fields: {kind},
    files: [{field: 'file', uri, type, name: `incident-${number}.${type === 'video/mp4' ? 'mp4' : 'jpg'}`}],
    label: `${kind === 'VIDEO' ? 'Video' : 'Photo'} ${number} · ${where}`,
    meta: {incidentJobId},
    after: {jobId: incidentJobId, idPath: 'id', placeholder: INCIDENT_ID_PLACEHOLDER},
  });

/**
 * Queues an incident, then its photos and videos. Throws only if the incident itself couldn't be saved. `lostMedia` is
 * the number of photos and videos that couldn't.
 */
export async function sendIncident(
  save: (job: NewQueueJob) => Promise<string>,
  electionId: string,
  payload: IncidentPayload,
  media: readonly DraftMedia[],
  where: string,
) {
  const jobId = await save(incidentJob(electionId, payload, media.length, where));
  let lostMedia = 0;
  for (const [index, item] of media.entries()) {
    await save(incidentMediaJob(jobId, item, index + 1, where)).catch(() => {
      lostMedia += 1;
    });
  }
  return {jobId, lostMedia};
}

/** True if a new report takes the place of an earlier one, such as a station's turnout. Incidents never do. */
export function isSameReport({kind, meta, fields}: NewQueueJob, earlier: QueueJob) {
  const isSame = (name: string) => meta[name] !== undefined && meta[name] === earlier.meta[name];
  if (kind !== earlier.kind) return false;
  if (kind === JOB.formConfirm && (isSame('formId') || isSame('photoJobId'))) return true;
  return isSame('postingId') && meta.race === earlier.meta.race && fields?.kind === earlier.fields.kind;
}

/**
 * True if a report was refused over a day ago. It no longer counts, because a newer report may have replaced it. The
 * phone can't tell: the queue deletes the newer one a day after its arrival.
 */
const isOutdated = ({rejected, lastAttemptAt, createdAt}: QueueJob) =>
  rejected && now() - Date.parse(lastAttemptAt ?? createdAt) > KEEP_RECEIVED_MS;

/** Returns the newest job with a photo of this race's form at this station. `jobs` are listed newest first. */
export const latestFormJob = (
  jobs: readonly QueueJob[],
  {electionId, race, stationCode}: Pick<StationRace, 'electionId' | 'race' | 'stationCode'>,
) =>
  jobs.find(
    job =>
      job.kind === JOB.form &&
      job.meta.electionId === electionId &&
      job.meta.race === race &&
      job.meta.areaCode === stationCode &&
      !isOutdated(job),
  ) ?? null;

/** Returns the newest job with figures for a form, found by the form's id or by the job of its photo. */
export function latestFiguresJob(
  jobs: readonly QueueJob[],
  formId: string | null,
  photoJobId: string | null,
) {
  const path = formId && `/monitoring/forms/${encodeURIComponent(formId)}/confirm`;
  return (
    jobs.find(
      job =>
        job.kind === JOB.formConfirm &&
        !isOutdated(job) &&
        ((formId !== null && (job.meta.formId === formId || job.path === path)) ||
          (photoJobId !== null && job.meta.photoJobId === photoJobId)),
    ) ?? null
  );
}

/** Returns the server's answer to a received job, if it has an id. */
export const answerOf = (job: QueueJob | null) =>
  job?.status === 'received' && isRecord(job.response) && typeof job.response.id === 'string'
    ? asRecord(job.response)
    : null;
