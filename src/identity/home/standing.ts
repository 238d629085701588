import type {UserProfile} from '../../core/session/UserProfile';
import {IDENTITY_STEP_COUNT, isRegisteredWithMrz} from '../identitySteps';
import {type StepSummary, summariseSteps, type UploadsByStep} from '../verification/summariseSteps';
import {
  idPhotosMissing,
  isUsable,
  type SubmissionState,
  submissionState,
  type VerificationSession,
  wasSent,
} from '../verification/VerificationSession';
import type {IdentityProgress} from './IdentityProgress';

/** Where the member stands with her identity. */
export interface Standing {
  verified: boolean;
  registeredWithMrz: boolean;
  /** The attempt that she can go on with. */
  session: VerificationSession | null;
  submission: SubmissionState;
  sent: boolean;
  /** An officer wants something done again, and so everything may be. */
  changesAsked: boolean;
  summary: StepSummary;
  /** Nobody can tell yet how far she has come. */
  unknown: boolean;
  stepsLeft: number | null;
}

interface Known {
  user: UserProfile | null;
  progress: IdentityProgress | null;
  /** The newest read has answered. */
  isRead: boolean;
  uploadsByStep: UploadsByStep;
  now: number;
}

export function standingOf({user, progress, isRead, uploadsByStep, now}: Known): Standing {
  const verified = user?.kycStatus === 'VERIFIED';
  const registeredWithMrz = isRegisteredWithMrz(user);
  const {latestSession = null, completedSteps = {}, idPhotos = null} = progress ?? {};
  const session = latestSession && isUsable(latestSession, now) ? latestSession : null;
  const submission = submissionState(session);
  const sent = wasSent(submission);
  const summary = summariseSteps({
    // What an attempt of another day has recorded is of no use in a new one.
    completedSteps: session ? completedSteps : {},
    submission,
    registeredWithMrz,
    verified,
    uploadsByStep,
    idPhotosMissing: session !== null && idPhotosMissing(idPhotos),
  });
  const nothingRecorded = Object.keys(completedSteps).length === 0;
  const unknown = !isRead && !verified && !registeredWithMrz && nothingRecorded;
  const left = verified || sent ? 0 : IDENTITY_STEP_COUNT - summary.doneCount;
  return {
    verified,
    registeredWithMrz,
    session,
    submission,
    sent,
    changesAsked: session?.status === 'REVISION_REQUESTED',
    summary,
    unknown,
    stepsLeft: unknown ? null : left,
  };
}
