import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';
import {type AnyRecord, asList, asRecord, isRecord} from '../../core/readers';
import {useKYCStore} from '../kycStore';
import {
  type CompletedSteps,
  type IdPhotos,
  normaliseSession,
  readIdPhotos,
  readSteps,
  type VerificationSession,
} from './VerificationSession';

/** The error code for a session without usable photos of the member's ID card. */
export const ID_PHOTOS_MISSING_CODE = 'id_photos_missing';
export const isIdPhotosMissingError = (error: unknown) =>
  isRecord(error) && error.code === ID_PHOTOS_MISSING_CODE;

export interface VerificationProgress {
  /** When the progress was requested. What has arrived later isn't included. */
  askedAt: number;
  completedSteps: CompletedSteps;
  idPhotos: IdPhotos | null;
  /** What the server says of the liveness recording. */
  livenessCheck: AnyRecord | null;
}

/** The member's attempts, newest first. */
export async function fetchSessions(limit: number): Promise<VerificationSession[]> {
  const response = await apiClient.getVerificationSessions({limit});
  // An empty answer must not count as "no sessions": the phone would delete the photos of the member's check.
  const answer = asRecord(useKYCStore.getState().sessionId ? rejectEmpty(response) : response);
  const list = Array.isArray(answer.sessions) ? answer.sessions : asList(answer.data, 'sessions');
  return list.map(normaliseSession).filter(session => session !== null);
}

export const fetchLatestSession = async () => (await fetchSessions(1))[0] ?? null;

export async function fetchSession(id: string): Promise<VerificationSession> {
  const session = normaliseSession(await apiClient.getVerificationSession(id));
  if (!session) throw new Error('Quillmere did not return this session.');
  return session;
}

export async function fetchProgress(sessionId: string): Promise<VerificationProgress> {
  const askedAt = Date.now();
  const answer = asRecord(rejectEmpty(await apiClient.getProgress(sessionId)));
  const completedSteps = readSteps(answer.completedSteps);
  const checks = [asRecord(answer.serverChecks).liveness, completedSteps.liveness?.serverCheck];
  return {
    askedAt,
    completedSteps,
    idPhotos: readIdPhotos(answer.idPhotos),
    livenessCheck: checks.find(isRecord) ?? null,
  };
}

/** Tells the server that a step is done. `nextStep` is the server's number of the one that follows. */
export async function recordStep(sessionId: string, step: string, data?: object, nextStep?: number) {
  await apiClient.markStepComplete(sessionId, step, nextStep, data);
}

/** Starts the automatic checks and queues the session for an officer. The response can take three minutes. */
export async function sendForReview(sessionId: string): Promise<VerificationSession | null> {
  return normaliseSession(await apiClient.processVerification(sessionId));
}
