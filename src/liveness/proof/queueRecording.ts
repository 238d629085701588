import {createStoreUntil} from '../../core/session/createStoreUntil';
import {dropPhoto, keepPhoto, sendUpload, useKYCStore} from '../../identity';
import {deleteFile} from '../../platform/Files';
import type {LivenessAttempt} from '../onPhone/LivenessAttempt';
import {buildChallengeLog} from './challengeLog';
import {newIdempotencyKey, postLivenessProof} from './livenessService';

/** The recording that waits to be sent. It shows a member's face and voice, so only the latest is kept. */
const waiting = createStoreUntil<{file: string | null}>('nextPerson')(() => ({file: null}));

/**
 * Queues a recording for upload, for the session in which the check began, and keeps it only until the server
 * has it. Returns whether it is still wanted; throws if the phone has no room for it.
 */
export async function queueRecording(attempt: LivenessAttempt): Promise<boolean> {
  const {sessionId, recording, nonce} = attempt;
  if (!recording) return false;
  const isWanted = () => sessionId !== null && useKYCStore.getState().sessionId === sessionId;
  if (!sessionId || !isWanted()) {
    await deleteFile(recording.path).catch(() => {});
    return false;
  }
  const fileUri = await keepPhoto(sessionId, recording.path);
  if (!isWanted()) {
    dropPhoto(fileUri);
    return false;
  }
  const {file: earlier} = waiting.getState();
  if (earlier) dropPhoto(earlier);
  waiting.setState({file: fileUri});

  const idempotencyKey = newIdempotencyKey();
  let challengeLog: string | undefined;
  const send = async (signal: AbortSignal) => {
    signal.throwIfAborted();
    challengeLog ??= JSON.stringify(buildChallengeLog(attempt));
    await postLivenessProof(sessionId, {fileUri, nonce: nonce?.nonce ?? null, challengeLog, idempotencyKey});
    dropPhoto(fileUri);
    if (waiting.getState().file === fileUri) waiting.setState({file: null});
  };
  sendUpload({kind: 'liveness-video', sessionId, send});
  return true;
}
