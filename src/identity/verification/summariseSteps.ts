import {IDENTITY_STEPS, type IdentityStepEntry, type IdentityStepKey} from '../identitySteps';
import {type CompletedSteps, type SubmissionState, wasSent} from './VerificationSession';

type UploadState = 'sending' | 'failed';
export type UploadsByStep = Partial<Record<IdentityStepKey, UploadState>>;

export interface StepRow {
  step: IdentityStepEntry;
  state: 'done' | 'notSent' | 'sending' | 'next' | 'later';
  done: boolean;
  /** The step was taken when the member registered with her card. */
  fromRegistration: boolean;
  /** An officer confirms the member in place of her fingerprint. */
  officerFallback: boolean;
  /** The server has no photos of the card that it can use. */
  needsRescan: boolean;
}

export interface StepSummary {
  rows: StepRow[];
  doneCount: number;
  next?: IdentityStepEntry;
}

interface StepsInput {
  completedSteps: CompletedSteps;
  submission: SubmissionState;
  registeredWithMrz: boolean;
  verified: boolean;
  uploadsByStep?: UploadsByStep;
  idPhotosMissing?: boolean;
}

const isCompleted = (steps: CompletedSteps, key: string) => steps[key]?.completed === true;

export function isOfficerFallback(steps: CompletedSteps) {
  const data = steps.biometric_attestation?.data;
  return data?.outcome === 'officer_fallback' || data?.skipped === true;
}

/** Returns "done" once the server has the member's face for the quick check before a ballot. */
export const votingDayFace = (steps: CompletedSteps) =>
  isCompleted(steps, 'face_recognition') ? 'done' : 'pending';

/** Returns how far each of the six steps is, for every identity screen. */
export function summariseSteps({
  completedSteps,
  submission,
  registeredWithMrz,
  verified,
  uploadsByStep = {},
  idPhotosMissing = false,
}: StepsInput): StepSummary {
  const sent = wasSent(submission);
  const isRecorded = (key: string) => isCompleted(completedSteps, key);
  // Only a card that was photographed before is scanned "again".
  const wasTaken = registeredWithMrz || isRecorded('document_capture');
  const rescan = idPhotosMissing && wasTaken && !verified && !sent;
  const doneBeforeApproval: Partial<Record<IdentityStepKey, boolean>> = {
    personal_info: registeredWithMrz || isRecorded('personal_info') || isRecorded('personal_details'),
    document_capture: wasTaken && !rescan,
    review_submit: sent,
  };
  const isDone = ({key}: IdentityStepEntry) => verified || (doneBeforeApproval[key] ?? isRecorded(key));
  // New photos of the card that are being sent aren't asked for again.
  const isBeingSent = ({key}: IdentityStepEntry) =>
    rescan && key === 'document_capture' && uploadsByStep[key] === 'sending';
  const next =
    verified || sent ? undefined : IDENTITY_STEPS.find(step => !isDone(step) && !isBeingSent(step));

  const rows = IDENTITY_STEPS.map((step): StepRow => {
    const done = isDone(step);
    const upload = uploadsByStep[step.key];
    const stateWithoutUpload = step === next ? 'next' : 'later';
    return {
      step,
      state: done ? 'done' : upload === 'failed' ? 'notSent' : (upload ?? stateWithoutUpload),
      done,
      fromRegistration: registeredWithMrz && step.number <= 2,
      officerFallback: step.key === 'biometric_attestation' && done && isOfficerFallback(completedSteps),
      needsRescan: step.key === 'document_capture' && rescan,
    };
  });
  return {rows, doneCount: rows.filter(({done}) => done).length, next};
}
