import {notEmpty} from '../../core/api/answers';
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

/** The server holds no photos of the member's ID card that it can use. */
export const ID_PHOTOS_MISSING_CODE = 'id_photos_missing';
export const isIdPhotosMissingError = (error: unknown) =>
  isRecord(error) && error.code === ID_PHOTOS_MISSING_CODE;

export interface VerificationProgress {
  /** It says nothing of what has arrived since. */
  askedAt: number;
  completedSteps: CompletedSteps;
  idPhotos: IdPhotos | null;
  /** What the server says of the liveness recording. */
  livenessCheck: AnyRecord | null;
}

/** The member's attempts, newest first. */
export async function fetchSessions(limit: number): Promise<VerificationSession[]> {
  const told = await apiClient.getVerificationSessions({limit});
  // "None" would have the phone delete what she has made for hers.
  const answer = asRecord(useKYCStore.getState().sessionId ? notEmpty(told) : told);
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
  const answer = asRecord(notEmpty(await apiClient.getProgress(sessionId)));
  const completedSteps = readSteps(answer.completedSteps);
  const told = [asRecord(answer.serverChecks).liveness, completedSteps.liveness?.serverCheck];
  return {
    askedAt,
    completedSteps,
    idPhotos: readIdPhotos(answer.idPhotos),
    livenessCheck: told.find(isRecord) ?? null,
  };
}

/** Tells the server that a step is done. `nextStep` is the server's number of the one that follows. */
export async function recordStep(sessionId: string, step: string, data?: object, nextStep?: number) {
  await apiClient.markStepComplete(sessionId, step, nextStep, data);
}

/** Lets the automatic checks run and queues the session for an officer; the answer can take three minutes. */
export async function sendForReview(sessionId: string): Promise<VerificationSession | null> {
  return normaliseSession(await apiClient.processVerification(sessionId));
}
