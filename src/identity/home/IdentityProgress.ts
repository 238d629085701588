import {apiClient} from '../../core/api/apiClient';
import {now} from '../../core/clock';
import {asRecord} from '../../core/readers';
import {useAuthStore} from '../../core/session/session';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {isRegisteredWithMrz, serverNextStep} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import {withdrawRefused} from '../uploads/identityUploads';
import {
  type CompletedSteps,
  canBeContinued,
  type IdPhotos,
  normaliseSession,
  readIdPhotos,
  readSteps,
  sessionToCache,
  stepsToCache,
  submissionState,
  type VerificationSession,
  wasSent,
} from '../verification/VerificationSession';
import {fetchLatestSession, fetchProgress} from '../verification/verificationService';

/** What the server knows about the member's identity check. */
export interface IdentityProgress {
  /** The newest attempt, even if it has ended. */
  latestSession: VerificationSession | null;
  completedSteps: CompletedSteps;
  idPhotos: IdPhotos | null;
}

const TAKEN_AT_REGISTRATION = ['personal_info', 'document_capture'];

/** Reports steps 1 and 2 as done for a member who registered with her card. A failed report is repeated next time. */
async function recordRegistrationSteps(sessionId: string, steps: CompletedSteps) {
  const unreported = TAKEN_AT_REGISTRATION.filter(step => steps[step]?.completed !== true);
  const report = (step: string) => apiClient.markStepComplete(sessionId, step, serverNextStep(step));
  await Promise.allSettled(unreported.map(report));
  return unreported.length > 0;
}

/** Requests the member's progress, and puts the attempt that she can continue into the store. */
export async function loadProgress(): Promise<IdentityProgress> {
  const owner = currentOwner();
  const before = useKYCStore.getState().sessionId;
  const [latestSession] = await Promise.all([fetchLatestSession(), useAuthStore.getState().refreshProfile()]);
  const session = latestSession && canBeContinued(latestSession, now()) ? latestSession : null;
  // Don't replace a newer attempt in the store: the member may have begun one during these requests.
  if (isCurrentOwner(owner) && useKYCStore.getState().sessionId === before) {
    useKYCStore.getState().setSessionId(session?.id ?? null);
  }
  if (!session) return {latestSession, completedSteps: {}, idPhotos: null};
  // Another phone has sent this session. Uploads that weren't refused stay, because an officer may have asked for them.
  if (wasSent(submissionState(session))) withdrawRefused(session.id);

  let {completedSteps, idPhotos} = await fetchProgress(session.id);
  const fromRegistration = isRegisteredWithMrz(useAuthStore.getState().user);
  if (fromRegistration && submissionState(session) === 'notSent') {
    const hasReported = await recordRegistrationSteps(session.id, completedSteps);
    if (hasReported) ({completedSteps, idPhotos} = await fetchProgress(session.id));
  }
  return {latestSession, completedSteps, idPhotos};
}

/** Reads a progress that `loadProgress` returned, or that an earlier run of the app has cached. */
export function readProgress(answer: unknown): IdentityProgress {
  const {latestSession, completedSteps, idPhotos} = asRecord(answer);
  return {
    latestSession: normaliseSession(latestSession),
    completedSteps: readSteps(completedSteps),
    idPhotos: readIdPhotos(idPhotos),
  };
}

export function progressToCache({latestSession, completedSteps, idPhotos}: IdentityProgress) {
  return {
    latestSession: latestSession && sessionToCache(latestSession),
    completedSteps: stepsToCache(completedSteps),
    idPhotos,
  };
}
