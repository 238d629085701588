import {readAnswer} from '../../core/api/answers';
import {ApiError, apiClient, BASE_URL} from '../../core/api/apiClient';
import {TimedOut} from '../../core/api/fetchWhole';
import {fetchInSession} from '../../core/api/HttpClient';
import {multipart} from '../../core/api/multipart';
import {now} from '../../core/clock';
import {asRecord} from '../../core/readers';
import {sessionNumber} from '../../core/session/session';
import {fetchSigned, jsonBodyDigest} from '../../core/signing/appKey';

import {type Challenge, sanitizeChallenges} from '../engine/challenges';

export {uuid as newIdempotencyKey} from '../../core/uuid';

/** What the server sends before a check. It may ask for certain moves, which an older recording wouldn't show. */
export interface LivenessNonce {
  nonce: string | null;
  displayCode: string | null;
  /** The moves that the server wants to see; null if the phone chooses. */
  challenges: Challenge[] | null;
  /** True if the server wanted moves that this app can't check. */
  challengesRejected: boolean;
  /** On the clock of `now`, in milliseconds since 1970. */
  expiresAt: number | null;
  /** The same time as the server sent it. */
  serverExpiresAt: number | string | null;
}

export interface LivenessProofUpload {
  fileUri: string;
  nonce: string | null;
  challengeLog: string;
  idempotencyKey: string;
}

const NONCE_TIMEOUT_MS = 8000;
const MIN_VALID_MS = 5000;
const MAX_VALID_MS = 1_800_000;

const pathOf = (sessionId: string, endpoint: string) => `/verification/sessions/${sessionId}/${endpoint}`;

export async function requestLivenessNonce(
  sessionId: string,
  timeoutMs = NONCE_TIMEOUT_MS,
): Promise<LivenessNonce> {
  const path = pathOf(sessionId, 'liveness-nonce');
  const body = '{}';
  const session = sessionNumber();
  const send = (signature: Record<string, string>) =>
    fetchInSession(
      session,
      BASE_URL + path,
      {method: 'POST', body, headers: {...apiClient.getHeaders(), ...signature}},
      timeoutMs,
    ).catch(error => {
      throw error instanceof TimedOut ? nonceTimeoutError() : error;
    });
  const answer = await apiClient.exchange(
    async () => fetchSigned('POST', path, await jsonBodyDigest(body), send),
    {path},
  );
  const response = asRecord(await readAnswer(answer, {otherwise: 'Could not start the liveness check'}));
  const {nonce, displayCode, expiresAt} = response;
  const challenges = sanitizeChallenges(response.challenges);
  return {
    nonce: typeof nonce === 'string' && nonce ? nonce : null,
    displayCode: typeof displayCode === 'string' ? displayCode : null,
    challenges,
    challengesRejected: !challenges && response.challenges != null,
    expiresAt: localExpiry(
      {expiresAt, expiresInSeconds: response.expiresInSeconds},
      answer.headers.get('Date'),
    ),
    serverExpiresAt: typeof expiresAt === 'number' || typeof expiresAt === 'string' ? expiresAt : null,
  };
}

const nonceTimeoutError = () =>
  new ApiError(
    'Getting the liveness check ready took too long. Check your connection and try again.',
    0,
    'timeout',
  );

/**
 * Returns when the nonce expires, on the clock of `now`. `date` is the response's `Date` header. It shows how far the
 * server's clock is ahead of this one.
 */
export function localExpiry(
  {expiresAt, expiresInSeconds}: {expiresAt?: unknown; expiresInSeconds?: unknown},
  date: string | null,
): number | null {
  const phoneNow = now();
  const end = epochOf(expiresAt);
  if (end !== null) {
    const serverNow = Date.parse(date ?? '');
    const serverAheadMs = Number.isNaN(serverNow) ? 0 : serverNow - phoneNow;
    const msLeft = end - serverAheadMs - phoneNow;
    if (msLeft > MIN_VALID_MS && msLeft < MAX_VALID_MS) return phoneNow + msLeft;
  }
  const seconds = typeof expiresInSeconds === 'number' ? expiresInSeconds : 0;
  return Number.isFinite(seconds) && seconds * 1000 > MIN_VALID_MS ? phoneNow + seconds * 1000 : null;
}

/** Returns milliseconds since 1970 for a date text or a number. Small numbers are seconds. */
function epochOf(value: unknown): number | null {
  const isDateText = typeof value === 'string' && !/^\s*\d+\s*$/.test(value);
  if (isDateText) return Date.parse(value) || null;
  const number = typeof value === 'number' || typeof value === 'string' ? Number(value) : Number.NaN;
  if (!Number.isFinite(number)) return null;
  return number < 1e12 ? number * 1000 : number;
}

/** Sends the recording with its log, for as long as a slow connection needs. */
export function postLivenessProof(sessionId: string, upload: LivenessProofUpload): Promise<unknown> {
  const {fileUri, nonce, challengeLog, idempotencyKey} = upload;
  const fields = {...(nonce && {nonce}), kind: 'challenge', challengeLog};
  const uri = fileUri.startsWith('file://') ? fileUri : `file://${fileUri}`;
  return apiClient.uploadFile(
    pathOf(sessionId, 'liveness-proof'),
    multipart({...fields, file: {uri, type: 'video/mp4', name: 'liveness.mp4'}}),
    {fields, file: {fieldname: 'file', uri}},
    idempotencyKey,
  );
}
