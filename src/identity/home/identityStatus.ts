import {isInReview, type UserProfile} from '../../core/session/UserProfile';
import {IDENTITY_STEP_COUNT, isRegisteredWithMrz} from '../identitySteps';
import {type StepSummary, summariseSteps, type UploadsByStep} from '../verification/summariseSteps';
import {
  canBeContinued,
  idPhotosMissing,
  type SubmissionState,
  submissionState,
  type VerificationSession,
  wasSent,
} from '../verification/VerificationSession';
import type {IdentityProgress} from './IdentityProgress';

/**
 * Whether the member is verified and, if not, which steps are done and what comes next. Worked out from her profile,
 * the server's `IdentityProgress` and the running uploads.
 */
export interface IdentityStatus {
  verified: boolean;
  registeredWithMrz: boolean;
  /** The attempt that the member can continue. */
  session: VerificationSession | null;
  submission: SubmissionState;
  sent: boolean;
  /** True if an officer has requested changes: every step may then be repeated. */
  changesRequested: boolean;
  summary: StepSummary;
  /** True while it isn't known which steps are done. */
  unknown: boolean;
  stepsLeft: number | null;
}

interface StatusInput {
  user: UserProfile | null;
  progress: IdentityProgress | null;
  /** True if the server has answered the latest request. */
  isRead: boolean;
  uploadsByStep: UploadsByStep;
  now: number;
}

export function identityStatus({user, progress, isRead, uploadsByStep, now}: StatusInput): IdentityStatus {
  const {latestSession = null, completedSteps = {}, idPhotos = null} = progress ?? {};
  // If the response with her new profile was lost, only the session says that an officer has accepted her. A cached
  // session may be an earlier one: she may have sent another from another phone.
  const wasAccepted = isRead && user?.kycStatus === 'PENDING_REVIEW' && latestSession?.status === 'COMPLETED';
  const verified = user?.kycStatus === 'VERIFIED' || wasAccepted;
  const registeredWithMrz = isRegisteredWithMrz(user);
  const session = latestSession && canBeContinued(latestSession, now) ? latestSession : null;
  const submission = submissionState(session);
  const sent = wasSent(submission);
  const summary = summariseSteps({
    // Steps recorded in an expired attempt don't count in a new one.
    completedSteps: session ? completedSteps : {},
    submission,
    registeredWithMrz,
    verified,
    uploadsByStep,
    idPhotosMissing: session !== null && idPhotosMissing(idPhotos),
  });
  const nothingRecorded = Object.keys(completedSteps).length === 0;
  // A member who registered with her card has steps left, unless she has already sent everything.
  const hasStepsLeft = registeredWithMrz && !isInReview(user);
  const unknown = !isRead && !verified && !hasStepsLeft && nothingRecorded;
  const stepsLeft = verified || sent ? 0 : IDENTITY_STEP_COUNT - summary.doneCount;
  return {
    verified,
    registeredWithMrz,
    session,
    submission,
    sent,
    changesRequested: session?.status === 'REVISION_REQUESTED',
    summary,
    unknown,
    stepsLeft: unknown ? null : stepsLeft,
  };
}
