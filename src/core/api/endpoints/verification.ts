import {API_BASE_URL} from '../../build/config';
import type {DeviceSignal} from '../../phone/deviceSignal';
import {isRecord} from '../../readers';
import {sessionNumber} from '../../session/session';
import {fetchSigned, jsonBodyDigest, type MultipartDigestSpec} from '../../signing/appKey';
import {uuid} from '../../uuid';
import {ApiError} from '../ApiError';
import {readAnswer, rejectEmpty} from '../answers';
import {TimedOut} from '../fetchWhole';
import {fetchInSession, type HttpClient} from '../HttpClient';
import {type FilePart, jpeg, multipart} from '../multipart';
import {query} from './query';

const PROCESSING_TIMEOUT_MS = 180_000;

/** Verification sessions, the re-checks before a ballot and the fingerprint. */
export const verificationEndpoints = (client: HttpClient) => {
  /** Uploads a file, signed together with all fields. */
  const signedUpload = async (
    path: string,
    file: FilePart,
    fields: Record<string, string> = {},
    idempotencyKey?: string,
  ) => {
    const digest: MultipartDigestSpec = {fields, file: {fieldname: 'file', uri: file.uri}};
    return client.uploadFile(path, multipart({...fields, file}), digest, idempotencyKey);
  };
  const sessionPath = (sessionId: string) => `/verification/sessions/${sessionId}`;

  return {
    createVerificationSession: (level = 'BASIC') =>
      client.withDeviceSignal(deviceSignal =>
        client.call(
          'POST',
          '/verification/sessions',
          {level, ...(deviceSignal && {deviceSignal})},
          {sign: true, idempotencyKey: uuid()},
        ),
      ),
    getVerificationSessions: (options?: {limit?: number; status?: string}) =>
      client.request(
        'GET',
        `/verification/sessions${query({limit: options?.limit, status: options?.status})}`,
      ),
    getVerificationSession: (sessionId: string) => client.request('GET', sessionPath(sessionId)),
    uploadDocument: (sessionId: string, photoUri: string, side: 'front' | 'back', documentType?: string) =>
      signedUpload(`${sessionPath(sessionId)}/document`, jpeg(photoUri, `${side}.jpg`), {
        side,
        ...(documentType && {documentType}),
      }),
    uploadSelfie: (sessionId: string, photoUri: string) =>
      signedUpload(`${sessionPath(sessionId)}/selfie`, jpeg(photoUri, 'selfie.jpg')),
    uploadLivenessProof: (sessionId: string, photoUri: string) =>
      signedUpload(`${sessionPath(sessionId)}/liveness-proof`, jpeg(photoUri, 'liveness.jpg')),
    uploadLivenessVideo: (sessionId: string, recordingUri: string, idempotencyKey?: string) =>
      signedUpload(
        `${sessionPath(sessionId)}/liveness-proof`,
        {uri: recordingUri, type: 'video/mp4', name: 'liveness.mp4'},
        {},
        idempotencyKey,
      ),
    markStepComplete: (sessionId: string, step: string, nextStep?: number, data?: object) =>
      client.call(
        'PATCH',
        `${sessionPath(sessionId)}/step-complete`,
        {step, nextStep, ...(data && {data})},
        {sign: true},
      ),
    getProgress: (sessionId: string) => client.request('GET', `${sessionPath(sessionId)}/progress`),
    processVerification: (sessionId: string) =>
      client.withDeviceSignal(signal => processVerificationOnce(client, sessionId, signal)),

    reAuthUpload: async (photoUri: string, electionId?: string) =>
      client
        .uploadFile(
          '/verification/re-auth-upload',
          multipart({selfie: jpeg(photoUri, 'reauth-selfie.jpg'), electionId}),
        )
        .then(rejectEmpty),
    reAuthDocVerify: async (frontUri: string, backUri?: string) =>
      client
        .uploadFile(
          '/verification/re-auth-doc-verify',
          multipart({
            front: jpeg(frontUri, 'doc-front.jpg'),
            back: backUri ? jpeg(backUri, 'doc-back.jpg') : undefined,
          }),
        )
        .then(rejectEmpty),

    biometricChallenge: () => client.request('POST', '/biometric/challenge'),
    biometricRegisterDeviceKey: (body: object) =>
      client.request('POST', '/biometric/register-device-key', body),
    biometricEnrollFinger: (body: object) =>
      client.call('POST', '/biometric/enroll-finger', body, {returnRefusal: true}).then(rejectEmpty),
    biometricEnrollmentStatus: () => client.request('GET', '/biometric/enrollment-status'),
    biometricResetFingerprints: () => client.request('POST', '/biometric/reset-fingerprints'),
    biometricStatus: () => client.request('GET', '/biometric/status'),
  };
};

async function processVerificationOnce(client: HttpClient, sessionId: string, deviceSignal?: DeviceSignal) {
  const path = `/verification/sessions/${sessionId}/process`;
  const text = JSON.stringify(deviceSignal ? {deviceSignal} : {});
  const session = sessionNumber();
  const send = (signature: Record<string, string>) =>
    fetchInSession(
      session,
      API_BASE_URL + path,
      {
        method: 'POST',
        body: text,
        headers: {...client.getHeaders(), 'Idempotency-Key': uuid(), ...signature},
      },
      PROCESSING_TIMEOUT_MS,
    ).catch(error => {
      throw error instanceof TimedOut ? stillChecking() : error;
    });
  const answer = await client.exchange(
    async () => fetchSigned('POST', path, await jsonBodyDigest(text), send),
    {path},
  );
  const body = rejectEmpty(await readAnswer(answer, {otherwise: 'Processing failed'}));
  return isRecord(body) && body.data != null ? body.data : body;
}

const stillChecking = () =>
  new ApiError(
    'The checks are taking longer than expected. They may still be running: wait a moment, then open My verification.',
    0,
    'timeout',
  );
