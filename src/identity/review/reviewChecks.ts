import type {AnyRecord} from '../../core/readers';
import {type TextKey, tr} from '../../i18n';
import '../texts/checks';
import {isOfficerFallback, votingDayFace} from '../verification/summariseSteps';
import type {CompletedSteps, SubmissionState, VerificationSession} from '../verification/VerificationSession';
import {nonEmptyRecord, readVerdict, serverFinding} from './serverVerdict';

export type CheckState =
  | 'passed'
  | 'agrees'
  | 'done'
  | 'setUp'
  | 'officer'
  | 'failed'
  | 'checking'
  /** The check runs after the session is sent, or after a step is done. */
  | 'waiting'
  | 'notRun'
  | 'readOnPhone';

/** One of the eight checks, as the member sees it. */
export interface ReviewCheck {
  key: keyof typeof WORDS;
  title: string;
  question: string;
  state: CheckState;
  note?: string;
}

export interface ReviewInput {
  session: VerificationSession | null;
  submission: SubmissionState;
  registeredWithMrz: boolean;
  completedSteps?: CompletedSteps | null;
  /** How the phone's and the server's readings of the card compared when the member registered. */
  registrationCardMatch?: AnyRecord;
  chipReadOnPhone?: boolean;
}

type Outcome = [CheckState, note?: string];

/** What the state of every check depends on. */
interface Facts extends Omit<ReviewInput, 'completedSteps'> {
  steps: CompletedSteps;
  /** True once the automatic checks have ended. */
  ran: boolean;
  running: boolean;
}

const WORDS = {
  cardRead: ['kyc.check.card.title', 'kyc.check.card.q'],
  document: ['kyc.check.doc.title', 'kyc.check.doc.q'],
  text: ['kyc.check.text.title', 'kyc.check.text.q'],
  face: ['kyc.check.face.title', 'kyc.check.face.q'],
  liveness: ['kyc.check.live.title', 'kyc.check.live.q'],
  faceDay: ['kyc.check.faceDay.title', 'kyc.check.faceDay.q'],
  fingerprint: ['kyc.check.finger.title', 'kyc.check.finger.q'],
  chip: ['kyc.check.chip.title', 'kyc.check.chip.q'],
} as const satisfies Record<string, [TextKey, TextKey]>;

const CHECKS: Record<keyof typeof WORDS, (facts: Facts) => Outcome> = {
  cardRead,
  document: documentCheck,
  text: textCheck,
  face: facts => faceOrLivenessCheck(facts, 'face', 'selfie_with_id', 'kyc.check.face.failed'),
  liveness: facts => faceOrLivenessCheck(facts, 'liveness', 'liveness', 'kyc.check.live.failed'),
  faceDay: ({steps}) =>
    votingDayFace(steps) === 'done' ? ['done'] : ['waiting', tr('kyc.check.faceDay.wait')],
  fingerprint: ({steps, ran}) => {
    if (steps.biometric_attestation?.completed !== true) return [ran ? 'notRun' : 'waiting'];
    return isOfficerFallback(steps) ? ['officer', tr('kyc.check.finger.fallback')] : ['setUp'];
  },
  chip: ({chipReadOnPhone}) =>
    chipReadOnPhone
      ? ['readOnPhone', tr('kyc.check.chip.readHere')]
      : ['notRun', tr('kyc.check.chip.notRead')],
};

/** Returns all eight checks in plain words, including those that haven't run yet. */
export function reviewChecks({completedSteps, ...known}: ReviewInput): ReviewCheck[] {
  const {session, submission} = known;
  const facts: Facts = {
    ...known,
    steps: completedSteps ?? session?.completedSteps ?? {},
    ran: submission === 'checked' || submission === 'decided',
    running: submission === 'processing',
  };
  return (Object.keys(CHECKS) as ReviewCheck['key'][]).map(key => {
    const [state, note] = CHECKS[key](facts);
    const [title, question] = WORDS[key];
    return {key, title: tr(title), question: tr(question), state, note};
  });
}

export const anyChecking = (checks: ReviewCheck[]) => checks.some(({state}) => state === 'checking');

/** Compares the phone's reading of the card with the server's. */
function cardRead({steps, registeredWithMrz, registrationCardMatch, ran}: Facts): Outcome {
  const step = steps.document_capture;
  const agreement =
    serverFinding(step, 'agreement') ??
    (registeredWithMrz ? nonEmptyRecord(registrationCardMatch) : undefined);
  const read = readVerdict(agreement);
  switch (read?.verdict) {
    case 'yes':
      return ['agrees'];
    case 'no':
      return [
        'officer',
        read.differs
          ? tr('kyc.check.card.differOn', {fields: read.differs.join(', ')})
          : tr('kyc.check.card.differ'),
      ];
    case 'unclear':
      return ['officer', tr('kyc.check.unclear')];
    case 'notRun':
      return ['notRun', tr('kyc.check.card.notRun')];
    case 'pending':
      return ['checking'];
  }
  if (registeredWithMrz) return ['notRun', tr('kyc.check.card.atReg')];
  if (step?.completed !== true) return ['waiting'];
  return ran ? ['notRun', tr('kyc.check.card.noSecond')] : ['checking'];
}

function documentCheck({session, registeredWithMrz, ran, running}: Facts): Outcome {
  if (session?.fraudScore == null) {
    if (running) return ['checking'];
    if (!ran) return ['waiting', tr('kyc.check.waitNote')];
    return ['notRun', tr(registeredWithMrz ? 'kyc.check.doc.notRunReg' : 'kyc.check.doc.notRun')];
  }
  if (session.fraudPassed === true) return ['passed'];
  return session.fraudPassed === false ? ['failed', tr('kyc.check.doc.failed')] : ['officer'];
}

const KNOWN_CARDS = ['NATIONAL_ID', 'PASSPORT', 'DRIVING_LICENSE'];
const MIN_CONFIDENCE = 0.15;

function textCheck({session, registeredWithMrz, ran, running}: Facts): Outcome {
  const confidence = session?.ocrConfidence;
  if (!confidence) {
    if (running) return ['checking'];
    if (!ran) return ['waiting', tr('kyc.check.waitNote')];
    return registeredWithMrz ? ['notRun', tr('kyc.check.text.atReg')] : ['notRun'];
  }
  const kind = session.documentClassification;
  const isKnownCard = kind == null || KNOWN_CARDS.includes(kind);
  return isKnownCard && confidence > MIN_CONFIDENCE ? ['passed'] : ['failed', tr('kyc.check.text.failed')];
}

/** Returns the state of a check whose result is in the session or, before that, in the step's own record. */
function faceOrLivenessCheck(
  {session, steps, ran, running}: Facts,
  check: 'face' | 'liveness',
  stepKey: string,
  failed: TextKey,
): Outcome {
  const [passed, score] = [session?.[`${check}Passed`], session?.[`${check}Score`]];
  if (passed !== undefined && (passed !== null || score != null)) {
    if (passed === true) return ['passed'];
    return passed === false ? ['failed', tr(failed)] : ['officer', tr('kyc.check.noVerdict')];
  }
  const step = steps[stepKey];
  switch (readVerdict(serverFinding(step, 'check'))?.verdict) {
    case 'yes':
      return ['passed', tr('kyc.check.rechecked')];
    case 'no':
      return ['officer', tr(failed)];
    case 'unclear':
      return ['officer', tr('kyc.check.unclear')];
    case 'notRun':
      return ran ? ['notRun', tr('kyc.check.couldNotRun')] : ['checking'];
  }
  if (step?.completed !== true) return ran ? ['notRun'] : ['waiting', tr('kyc.check.afterStep')];
  return running || !ran ? ['checking'] : ['notRun', tr('kyc.check.didNotRun')];
}
