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

/** Sends an upload using only what the store keeps of it, so that it also works after a restart. */
type Sender = (sessionId: string, upload: UnsentUpload, signal: AbortSignal) => Promise<unknown>;

/** Returns the error for an upload that no retry can send: the member has to repeat the step. */
const lostError = (message: string) => new ApiError(message, 410, 'lost');

const photoSender =
  (spec: PhotoSpec, send: (sessionId: string, uri: string) => Promise<unknown>): Sender =>
  async (sessionId, {file = ''}, signal) => {
    if (!file || !(await fileExists(file))) throw lostError(tr('kyc.up.gone'));
    const {uri} = await preparedPhoto(file, spec);
    signal.throwIfAborted();
    return send(sessionId, uri);
  };

const recordSender =
  (step: IdentityStepKey): Sender =>
  (sessionId, {data}) =>
    apiClient.markStepComplete(sessionId, step, serverNextStep(step)!, data);

const SENDERS: Partial<Record<UploadKind, Sender>> = {
  'doc-front': photoSender(CARD_PHOTO, (id, uri) =>
    apiClient.uploadDocument(id, uri, 'front', 'NATIONAL_ID'),
  ),
  'doc-back': photoSender(CARD_PHOTO, (id, uri) => apiClient.uploadDocument(id, uri, 'back', 'NATIONAL_ID')),
  'doc-step': recordSender('document_capture'),
  selfie: photoSender(SELFIE_PHOTO, (id, uri) => apiClient.uploadSelfie(id, uri)),
  'selfie-step': recordSender('selfie_with_id'),
  'liveness-step': recordSender('liveness'),
  'fingerprint-step': recordSender('biometric_attestation'),
};

/**
 * A liveness recording answers questions that the server asked minutes before, so it can't be sent after a
 * restart.
 */
const rejectAsTooLate = () => Promise.reject(lostError(tr('kyc.up.tooLate')));

export interface IdentityUpload extends UnsentUpload {
  kind: UploadKind;
  /** The session that was in the store when the photo or result was made. */
  sessionId: string | null;
  /** Sends the upload while the app runs. Without it, the upload is sent as after a restart. */
  send?: Upload;
}

/**
 * Sends a photo, a recording or a step's record in the background, in place of an earlier one of its kind.
 * Does nothing if the member is in another session now. The upload is stored until it has arrived; a photo's file must
 * stay until then.
 */
export function sendUpload({kind, sessionId, send, ...upload}: IdentityUpload) {
  if (sessionId === null || useKYCStore.getState().sessionId !== sessionId) return;
  queue(kind, sessionId, upload, send);
  useKYCStore.setState(({unsent}) => ({unsent: {...unsent, [kind]: upload}}));
}

/**
 * How to send each upload. An officer's own uploads leave the queue while her tablet serves a member, and return to it
 * afterwards. Those that have arrived in the meantime aren't sent again.
 */
// biome-ignore lint/plugin/heldInMemory: an entry is dropped with its upload.
const sendersInUse = new WeakMap<UnsentUpload, Upload>();
const sendNothing = () => Promise.resolve();

function queue(kind: UploadKind, sessionId: string, upload: UnsentUpload, send = sendersInUse.get(upload)) {
  const sender = SENDERS[kind];
  const run = send ?? (sender ? (signal: AbortSignal) => sender(sessionId, upload, signal) : rejectAsTooLate);
  sendersInUse.set(upload, run);
  uploadQueue.enqueue(uploadKey(kind, sessionId), tr(LABELS[kind]), async signal => {
    try {
      await run(signal);
    } catch (error) {
      // 409: another phone has sent the session for review. If this upload were sent again after a restart, it might
      // replace a newer photo that an officer has requested.
      if (error instanceof ApiError && error.status === 409) removeUnsent(kind, upload);
      throw error;
    }
    sendersInUse.set(upload, sendNothing);
    removeUnsent(kind, upload);
  });
}

function removeUnsent(kind: UploadKind, upload: UnsentUpload | undefined) {
  const {unsent} = useKYCStore.getState();
  // A newer photo may have replaced this one.
  if (unsent[kind] !== upload) return;
  const {[kind]: _, ...others} = unsent;
  useKYCStore.setState({unsent: others});
}

/** Withdraws an upload that hasn't arrived yet. */
export function withdrawUpload(kind: UploadKind, sessionId: string | null) {
  if (sessionId === null || useKYCStore.getState().sessionId !== sessionId) return;
  uploadQueue.drop(({key, status}) => key === uploadKey(kind, sessionId) && status !== 'done');
  removeUnsent(kind, useKYCStore.getState().unsent[kind]);
}

/** Withdraws the refused uploads of a session, or only those of one kind, so that the member needn't repeat them. */
export function withdrawRefused(sessionId: string | null, kind?: UploadKind) {
  for (const job of uploadQueue.list()) {
    if (job.refused && (!kind || kindOf(job) === kind)) withdrawUpload(kindOf(job), sessionId);
  }
}

/** Removes the uploads of other checks from the queue, and adds what the check in progress still has to send. */
function syncQueueWithCheck() {
  const {sessionId, unsent} = useKYCStore.getState();
  uploadQueue.drop(job => !sessionId || !isOfSession(job, sessionId));
  if (!sessionId || !useAuthStore.getState().isAuthenticated) return;
  for (const [kind, upload] of Object.entries(unsent) as [UploadKind, UnsentUpload][]) {
    queue(kind, sessionId, upload);
  }
}

useKYCStore.subscribe((check, before) => {
  if (check.sessionId !== before.sessionId) syncQueueWithCheck();
});
useAuthStore.subscribe((session, before) => {
  if (session.isAuthenticated !== before.isAuthenticated) syncQueueWithCheck();
});
syncQueueWithCheck();
