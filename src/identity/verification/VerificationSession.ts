import {
  type AnyRecord,
  asDateTime,
  asNumber,
  asRecord,
  asText,
  isRecord,
  type ReadAs,
  readFields,
  readKeepingUnknown,
  recordOrNull,
  strictBoolean,
  textOrNull,
} from '../../core/readers';

const DATA = {
  outcome: textOrNull,
  skipped: strictBoolean,
  agreement: recordOrNull,
  scanAgreement: recordOrNull,
};
const EVIDENCE = {
  recordingUrl: textOrNull,
  imageUrl: textOrNull,
  agreement: recordOrNull,
  serverCheck: recordOrNull,
};
const STEP = {
  completed: strictBoolean,
  completedAt: asDateTime,
  /** What the app sent with the step. */
  data: (value: unknown) => recordOrNull(value) && readKeepingUnknown(value, DATA),
  /** The result of the server's own check of the step; `serverVerdict.ts` reads it. */
  serverCheck: recordOrNull,
  server_check: recordOrNull,
  agreement: recordOrNull,
  evidence: (value: unknown) => recordOrNull(value) && readKeepingUnknown(value, EVIDENCE),
};

/** A step as the server has recorded it, with what the server itself says of it. */
export interface CompletedStep extends ReadAs<typeof STEP> {}
export type CompletedSteps = Record<string, CompletedStep | undefined>;

const FIELDS = {
  level: textOrNull,
  createdAt: asDateTime,
  completedAt: asDateTime,
  reviewedAt: asDateTime,
  /** The officer's note to the member. */
  reviewNotes: textOrNull,
  processingTimeMs: asNumber,
  fraudScore: asNumber,
  faceScore: asNumber,
  livenessScore: asNumber,
  /** From 0 to 1; 0 says that nothing was read. */
  ocrConfidence: asNumber,
  documentClassification: textOrNull,
  documentFrontUrl: textOrNull,
  selfieUrl: textOrNull,
  livenessVideoUrl: textOrNull,
};

const VERDICTS = ['overallPassed', 'fraudPassed', 'facePassed', 'livenessPassed'] as const;
/** Null means that a check came to no verdict; if the value is missing, the check wasn't made. */
type Verdicts = Partial<Record<(typeof VERDICTS)[number], boolean | null>>;

/** One attempt to have a member's identity verified. Fields that the app doesn't know are kept. */
export interface VerificationSession extends ReadAs<typeof FIELDS>, Verdicts {
  id: string;
  status: string;
  failureReasons: string[] | null;
  completedSteps: CompletedSteps;
}

/** Which photos of the member's ID card the server can use. */
export interface IdPhotos {
  front: boolean;
  back: boolean;
  source: 'session' | 'registration' | null;
  usable: boolean;
}

/**
 * How far the review of a session is. "notSent": it hasn't begun. "closed": the session ended without being checked.
 */
export type SubmissionState = 'notSent' | 'processing' | 'checked' | 'decided' | 'closed';

export const readSteps = (value: unknown): CompletedSteps =>
  Object.fromEntries(
    Object.entries(asRecord(value)).flatMap(([key, step]) =>
      isRecord(step) ? [[key, readKeepingUnknown(step, STEP)]] : [],
    ),
  );

const readVerdicts = (record: AnyRecord): Verdicts =>
  Object.fromEntries(
    VERDICTS.filter(name => record[name] !== undefined).map(name => [name, strictBoolean(record[name])]),
  );

export function normaliseSession(answer: unknown): VerificationSession | null {
  if (!isRecord(answer)) return null;
  const record: AnyRecord = isRecord(answer.session) && answer.session.id ? answer.session : answer;
  const id = asText(record.id) || asText(record.sessionId);
  if (!id) return null;
  const {status, completedSteps, failureReasons} = record;
  return {
    ...readKeepingUnknown(record, FIELDS),
    ...readVerdicts(record),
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

/** Returns whether the automatic checks have given any result yet, good or bad. */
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
const ENDED = ['COMPLETED', 'FAILED', 'REJECTED'];
/** Sessions that are being checked, are with an officer, or were sent back to the member never expire. */
const NEVER_EXPIRES = ['PROCESSING', 'MANUAL_REVIEW', 'ML_COMPLETE', 'REVISION_REQUESTED'];

/** True if the session is less than a day old. Without a date it counts as too old. */
const isFresh = ({createdAt}: VerificationSession, now: number) => now - Date.parse(createdAt ?? '') < DAY_MS;

/** Returns whether the member can continue this attempt instead of beginning a new one. */
export const canBeContinued = (session: VerificationSession, now: number) =>
  !ENDED.includes(session.status) && (NEVER_EXPIRES.includes(session.status) || isFresh(session, now));

/** The fields of a check that `serverVerdict.ts` reads. */
const FINDINGS = 'status result verdict outcome passed matches match agrees agree ran compared'.split(' ');

/**
 * Returns only the findings of a check. Its other fields stay with null as their value: a check without any
 * fields would count as not made.
 */
const verdictToCache = <Check extends object>(check: Check | undefined): Check | undefined =>
  check &&
  (Object.fromEntries(
    Object.entries(check).map(([name, value]) => [
      name,
      isRecord(value) ? verdictToCache(value) : FINDINGS.includes(name) ? value : null,
    ]),
  ) as Check);

/**
 * Returns a member's steps as they may be stored unencrypted: whether and how each was done, but nothing that
 * was read on her card.
 */
export const stepsToCache = (steps: CompletedSteps): CompletedSteps =>
  Object.fromEntries(
    Object.entries(steps).map(([key, step]) => {
      const {outcome, skipped, agreement, scanAgreement} = step?.data ?? {};
      return [
        key,
        {
          completed: step?.completed,
          completedAt: step?.completedAt,
          data: {
            outcome,
            skipped,
            agreement: verdictToCache(agreement),
            scanAgreement: verdictToCache(scanAgreement),
          },
          serverCheck: verdictToCache(step?.serverCheck),
          server_check: verdictToCache(step?.server_check),
          agreement: verdictToCache(step?.agreement),
          evidence: verdictToCache(step?.evidence),
        },
      ];
    }),
  );

/**
 * Returns a session as it may be stored unencrypted. Unknown fields are left out: a server may add the number
 * on the member's card.
 */
export function sessionToCache(session: VerificationSession): VerificationSession {
  const {documentFrontUrl, selfieUrl, livenessVideoUrl, ...fields} = readFields(session, FIELDS);
  const {id, status, failureReasons, completedSteps} = session;
  const verdicts = readVerdicts({...session});
  return {...fields, ...verdicts, id, status, failureReasons, completedSteps: stepsToCache(completedSteps)};
}
