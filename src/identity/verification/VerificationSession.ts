import {type AnyRecord, asRecord, asText, isRecord} from '../../core/readers';

/** A step as the server has recorded it, with what the server itself says of it. */
export interface CompletedStep {
  completed?: unknown;
  completedAt?: unknown;
  data?: unknown;
  [field: string]: unknown;
}
export type CompletedSteps = Record<string, CompletedStep | undefined>;

/** One attempt to have a member's identity verified. Fields the app doesn't know are carried along. */
export interface VerificationSession {
  id: string;
  status: string;
  level?: string | null;
  createdAt?: string | null;
  completedAt?: string | null;
  reviewedAt?: string | null;
  /** The officer's note to the member. */
  reviewNotes?: string | null;
  failureReasons: string[] | null;
  completedSteps: CompletedSteps;
  overallPassed?: boolean | null;
  processingTimeMs?: number | null;
  fraudScore?: number | null;
  fraudPassed?: boolean | null;
  faceScore?: number | null;
  facePassed?: boolean | null;
  livenessScore?: number | null;
  livenessPassed?: boolean | null;
  /** From 0 to 1; 0 says that nothing was read. */
  ocrConfidence?: number | null;
  documentClassification?: string | null;
  documentFrontUrl?: string | null;
  selfieUrl?: string | null;
  livenessVideoUrl?: string | null;
  [field: string]: unknown;
}

/** Which photos of the member's ID card the server can use. */
export interface IdPhotos {
  front: boolean;
  back: boolean;
  source: 'session' | 'registration' | null;
  usable: boolean;
}

/** Where a session stands for the member. All but "notSent" and "closed" say that it was sent. */
export type SubmissionState = 'notSent' | 'processing' | 'checked' | 'decided' | 'closed';

export const readSteps = (value: unknown): CompletedSteps =>
  isRecord(value) ? (value as CompletedSteps) : {};

export function normaliseSession(answer: unknown): VerificationSession | null {
  if (!isRecord(answer)) return null;
  const record: AnyRecord = isRecord(answer.session) && answer.session.id ? answer.session : answer;
  const id = asText(record.id) || asText(record.sessionId);
  if (!id) return null;
  const {status, completedSteps, failureReasons} = record;
  return {
    ...record,
    id,
    status: asText(status) || 'PENDING',
    completedSteps: readSteps(completedSteps),
    failureReasons: Array.isArray(failureReasons) ? failureReasons.map(String) : null,
  };
}

export function readIdPhotos(value: unknown): IdPhotos | null {
  if (!isRecord(value) || typeof value.usable !== 'boolean') return null;
  const {front, back, source, usable} = value;
  return {
    front: front === true,
    back: back === true,
    source: source === 'session' || source === 'registration' ? source : null,
    usable,
  };
}

/** Says whether the automatic checks have found anything yet, be it nothing good. */
const hasResults = (session: VerificationSession) =>
  [
    session.processingTimeMs,
    session.overallPassed,
    session.fraudScore,
    session.faceScore,
    session.livenessScore,
  ].some(result => result != null);

export function submissionState(session: VerificationSession | null | undefined): SubmissionState {
  switch (session?.status) {
    case 'PROCESSING':
      return 'processing';
    case 'COMPLETED':
    case 'REJECTED':
      return 'decided';
    case 'ML_COMPLETE':
      return 'checked';
    case 'MANUAL_REVIEW':
      return hasResults(session) ? 'checked' : 'notSent';
    case 'FAILED':
      return hasResults(session) ? 'checked' : 'closed';
    default:
      return 'notSent';
  }
}

export const wasSent = (submission: SubmissionState) => !['notSent', 'closed'].includes(submission);

export const idPhotosMissing = (idPhotos: IdPhotos | null | undefined) => idPhotos?.usable === false;

const DAY_MS = 86_400_000;
const IS_OVER = ['COMPLETED', 'FAILED', 'REJECTED'];
/** With the checks or an officer, or back from her with a wish: the server keeps these however old they are. */
const NEVER_TOO_OLD = ['PROCESSING', 'MANUAL_REVIEW', 'ML_COMPLETE', 'REVISION_REQUESTED'];

/** Less than a day old. Without a date nobody can tell, so it counts as too old. */
export const isFresh = ({createdAt}: VerificationSession, now: number) =>
  now - Date.parse(createdAt ?? '') < DAY_MS;

/** Whether the member can go on with this attempt instead of beginning anew. */
export const isUsable = (session: VerificationSession, now: number) =>
  !IS_OVER.includes(session.status) && (NEVER_TOO_OLD.includes(session.status) || isFresh(session, now));

/**
 * A member's steps as they may be kept in the clear: done or not, and how. What was read on her card stays out.
 */
export const stepsToKeep = (steps: CompletedSteps): CompletedSteps =>
  Object.fromEntries(
    Object.entries(steps).map(([key, step]) => {
      const {outcome, skipped} = asRecord(step?.data);
      return [key, {completed: step?.completed, completedAt: step?.completedAt, data: {outcome, skipped}}];
    }),
  );

export const sessionToKeep = (session: VerificationSession): VerificationSession => ({
  ...session,
  completedSteps: stepsToKeep(session.completedSteps),
});
