import {
  type AnyRecord,
  asMoment,
  asNumber,
  asRecord,
  asText,
  isRecord,
  type ReadAs,
  readAndCarry,
  readFields,
  recordOrNull,
  textOrNull,
  yesOrNo,
} from '../../core/readers';

const DATA = {
  outcome: textOrNull,
  skipped: yesOrNo,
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
  completed: yesOrNo,
  completedAt: asMoment,
  /** What the app sent with the step. */
  data: (told: unknown) => recordOrNull(told) && readAndCarry(told, DATA),
  /** What the server itself says of the step; `serverVerdict.ts` reads it. */
  serverCheck: recordOrNull,
  server_check: recordOrNull,
  agreement: recordOrNull,
  evidence: (told: unknown) => recordOrNull(told) && readAndCarry(told, EVIDENCE),
};

/** A step as the server has recorded it, with what the server itself says of it. */
export interface CompletedStep extends ReadAs<typeof STEP> {}
export type CompletedSteps = Record<string, CompletedStep | undefined>;

const FIELDS = {
  level: textOrNull,
  createdAt: asMoment,
  completedAt: asMoment,
  reviewedAt: asMoment,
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
/** Null says that a check came to no verdict; without one it wasn't made. */
type Verdicts = Partial<Record<(typeof VERDICTS)[number], boolean | null>>;

/** One attempt to have a member's identity verified. Fields the app doesn't know are carried along. */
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

/** Where a session stands for the member. All but "notSent" and "closed" say that it was sent. */
export type SubmissionState = 'notSent' | 'processing' | 'checked' | 'decided' | 'closed';

export const readSteps = (told: unknown): CompletedSteps =>
  Object.fromEntries(
    Object.entries(asRecord(told)).flatMap(([key, step]) =>
      isRecord(step) ? [[key, readAndCarry(step, STEP)]] : [],
    ),
  );

const readVerdicts = (record: AnyRecord): Verdicts =>
  Object.fromEntries(
    VERDICTS.filter(name => record[name] !== undefined).map(name => [name, yesOrNo(record[name])]),
  );

export function normaliseSession(answer: unknown): VerificationSession | null {
  if (!isRecord(answer)) return null;
  const record: AnyRecord = isRecord(answer.session) && answer.session.id ? answer.session : answer;
  const id = asText(record.id) || asText(record.sessionId);
  if (!id) return null;
  const {status, completedSteps, failureReasons} = record;
  return {
    ...readAndCarry(record, FIELDS),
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
const isFresh = ({createdAt}: VerificationSession, now: number) => now - Date.parse(createdAt ?? '') < DAY_MS;

/** Whether the member can go on with this attempt instead of beginning anew. */
export const isUsable = (session: VerificationSession, now: number) =>
  !IS_OVER.includes(session.status) && (NEVER_TOO_OLD.includes(session.status) || isFresh(session, now));

/** What `serverVerdict.ts` reads of a check. */
const FINDINGS = 'status result verdict outcome passed matches match agrees agree ran compared'.split(' ');

/**
 * What a check has found, without what it was found in. Of that the names stay: with nothing left in it a check would
 * count as none.
 */
const verdictToKeep = <Check extends object>(check: Check | undefined): Check | undefined =>
  check &&
  (Object.fromEntries(
    Object.entries(check).map(([name, told]) => [
      name,
      isRecord(told) ? verdictToKeep(told) : FINDINGS.includes(name) ? told : null,
    ]),
  ) as Check);

/**
 * A member's steps as they may be kept in the clear: done or not, and how. What was read on her card stays out.
 */
export const stepsToKeep = (steps: CompletedSteps): CompletedSteps =>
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
            agreement: verdictToKeep(agreement),
            scanAgreement: verdictToKeep(scanAgreement),
          },
          serverCheck: verdictToKeep(step?.serverCheck),
          server_check: verdictToKeep(step?.server_check),
          agreement: verdictToKeep(step?.agreement),
          evidence: verdictToKeep(step?.evidence),
        },
      ];
    }),
  );

/** The same for a whole session. A server may add anything to it, such as the number on her card. */
export function sessionToKeep(session: VerificationSession): VerificationSession {
  const {documentFrontUrl, selfieUrl, livenessVideoUrl, ...told} = readFields(session, FIELDS);
  const {id, status, failureReasons, completedSteps} = session;
  const verdicts = readVerdicts({...session});
  return {...told, ...verdicts, id, status, failureReasons, completedSteps: stepsToKeep(completedSteps)};
}
