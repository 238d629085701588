import {ApiError, apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {tr} from '../../i18n';
import {fileExists} from '../../platform/Files';
import {CARD_PHOTO, type PhotoSpec, SELFIE_PHOTO} from '../cardRead/preparePhoto';
import type {UnsentUpload, UploadKind} from '../identityRecords';
import {type IdentityStepKey, serverNextStep} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import {preparedPhoto} from '../photos/identityPhotos';
import '../texts/uploads';
import {kindOf} from './summariseUploads';
import {isOfSession, type Upload, uploadKey, uploadQueue} from './uploadQueue';

const LABELS = {
  'doc-front': 'kyc.gate.front',
  'doc-back': 'kyc.doc.backLabel',
  'doc-step': 'kyc.up.docStep',
  selfie: 'liveness.selfie.upload',
  'selfie-step': 'kyc.up.selfieStep',
  'liveness-video': 'liveness.upload.recording',
  'liveness-step': 'liveness.upload.result',
  'fingerprint-step': 'liveness.fp.upload',
} as const satisfies Record<UploadKind, string>;

/** Sends what was kept of an upload when the app ended. */
type Sender = (sessionId: string, upload: UnsentUpload, signal: AbortSignal) => Promise<unknown>;

/** The member has to do the step again; no further try would send it. */
const lost = (message: string) => new ApiError(message, 410, 'lost');

const photo =
  (look: PhotoSpec, send: (sessionId: string, uri: string) => Promise<unknown>): Sender =>
  async (sessionId, {file = ''}, signal) => {
    if (!file || !(await fileExists(file))) throw lost(tr('kyc.up.gone'));
    const {uri} = await preparedPhoto(file, look);
    signal.throwIfAborted();
    return send(sessionId, uri);
  };

const record =
  (step: IdentityStepKey): Sender =>
  (sessionId, {data}) =>
    apiClient.markStepComplete(sessionId, step, serverNextStep(step)!, data);

const SENDERS: Partial<Record<UploadKind, Sender>> = {
  'doc-front': photo(CARD_PHOTO, (id, uri) => apiClient.uploadDocument(id, uri, 'front', 'NATIONAL_ID')),
  'doc-back': photo(CARD_PHOTO, (id, uri) => apiClient.uploadDocument(id, uri, 'back', 'NATIONAL_ID')),
  'doc-step': record('document_capture'),
  selfie: photo(SELFIE_PHOTO, (id, uri) => apiClient.uploadSelfie(id, uri)),
  'selfie-step': record('selfie_with_id'),
  'liveness-step': record('liveness'),
  'fingerprint-step': record('biometric_attestation'),
};

/** A liveness recording answers questions that the server asked minutes ago: it can't be sent another day. */
const tooLate = () => Promise.reject(lost(tr('kyc.up.tooLate')));

export interface IdentityUpload extends UnsentUpload {
  kind: UploadKind;
  /** The session in which it was made, as the store had it then. */
  sessionId: string | null;
  /** Sends it while the app runs; without one it goes as it would after a restart. */
  send?: Upload;
}

/**
 * Sends a photo, a recording or a step's record in the background, in place of an earlier one of its kind.
 * It belongs to the session in which it was made: once the member is in another, it goes nowhere. It
 * survives the end of the app; a photo's file must stay until then.
 */
export function sendUpload({kind, sessionId, send, ...upload}: IdentityUpload) {
  if (sessionId === null || useKYCStore.getState().sessionId !== sessionId) return;
  queue(kind, sessionId, upload, send);
  useKYCStore.setState(({unsent}) => ({unsent: {...unsent, [kind]: upload}}));
}

/** How each upload goes out, for an officer's own: they leave the queue while her tablet serves a member. */
// biome-ignore lint/plugin/heldInMemory: it goes with the upload itself.
const ways = new WeakMap<UnsentUpload, Upload>();
const hasArrived = () => Promise.resolve();

function queue(kind: UploadKind, sessionId: string, upload: UnsentUpload, send = ways.get(upload)) {
  const kept = SENDERS[kind];
  const run = send ?? (kept ? (signal: AbortSignal) => kept(sessionId, upload, signal) : tooLate);
  ways.set(upload, run);
  uploadQueue.enqueue(uploadKey(kind, sessionId), tr(LABELS[kind]), async signal => {
    try {
      await run(signal);
    } catch (error) {
      // Sent without it, from another phone. By the next start an officer may want a new one, and this would replace it.
      if (error instanceof ApiError && error.status === 409) forget(kind, upload);
      throw error;
    }
    ways.set(upload, hasArrived);
    forget(kind, upload);
  });
}

function forget(kind: UploadKind, upload: UnsentUpload | undefined) {
  const {unsent} = useKYCStore.getState();
  // By now a newer photo may have taken its place.
  if (unsent[kind] !== upload) return;
  const {[kind]: _, ...others} = unsent;
  useKYCStore.setState({unsent: others});
}

/** Takes back what hasn't gone out yet, and isn't to. */
export function withdrawUpload(kind: UploadKind, sessionId: string | null) {
  if (sessionId === null || useKYCStore.getState().sessionId !== sessionId) return;
  uploadQueue.drop(({key, status}) => key === uploadKey(kind, sessionId) && status !== 'done');
  forget(kind, useKYCStore.getState().unsent[kind]);
}

/**
 * For a session that was sent without them, from another phone: she needn't do them again. What the server hasn't
 * refused stays, since an officer may have asked for it by now.
 */
export function withdrawRefused(sessionId: string) {
  for (const job of uploadQueue.list()) if (job.refused) withdrawUpload(kindOf(job), sessionId);
}

/** Keeps the queue to what the check in progress still has to send. */
function followCheck() {
  const {sessionId, unsent} = useKYCStore.getState();
  uploadQueue.drop(job => !sessionId || !isOfSession(job, sessionId));
  if (!sessionId || !useAuthStore.getState().isAuthenticated) return;
  for (const [kind, upload] of Object.entries(unsent) as [UploadKind, UnsentUpload][]) {
    queue(kind, sessionId, upload);
  }
}

useKYCStore.subscribe((check, before) => {
  if (check.sessionId !== before.sessionId) followCheck();
});
useAuthStore.subscribe((session, before) => {
  if (session.isAuthenticated !== before.isAuthenticated) followCheck();
});
followCheck();
