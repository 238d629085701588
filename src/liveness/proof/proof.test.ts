import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {useKYCStore} from '../../identity';
import {writeFile} from '../../platform/Files';
import {localExpiry, newIdempotencyKey, postLivenessProof, requestLivenessNonce} from './livenessService';

afterEach(() => {
  useKYCStore.getState().reset();
});

const NOW = Date.parse('2026-12-01T09:00:00Z');
const at = (seconds: number) => NOW + seconds * 1000;

test.each([
  ['milliseconds', {expiresAt: at(100)}, 0, at(100)],
  ['seconds', {expiresAt: at(100) / 1000}, 0, at(100)],
  ['seconds as a text', {expiresAt: String(at(100) / 1000)}, 0, at(100)],
  ['a date', {expiresAt: new Date(at(100)).toISOString()}, 0, at(100)],
  ['a server two minutes ahead', {expiresAt: at(300)}, 120, at(180)],
  ['an expiry too near to trust, and no duration', {expiresAt: at(5)}, 0, null],
  ['an expiry too far to trust, and a duration', {expiresAt: at(1800), expiresInSeconds: 6}, 0, at(6)],
  ['a duration of only five seconds', {expiresInSeconds: 5}, 0, null],
  ['nothing', {}, 0, null],
])('when a nonce expires if the server gives %s', (_, answer, aheadSeconds, ends) => {
  vi.useFakeTimers({now: NOW, toFake: ['Date']});
  expect(localExpiry(answer, new Date(at(aheadSeconds)).toUTCString())).toBe(ends);
});

async function startSession() {
  const server = practice();
  const member = await server.signInAs('brian');
  const {apiClient} = await import('../../core/api/apiClient');
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  const recording = await writeFile('cache/proof.mp4', new Blob(['moves'], {type: 'video/mp4'}));
  /** Sends a recording with the log of a check in which all moves were made, unless told otherwise. */
  const send = async (
    nonce: Awaited<ReturnType<typeof requestLivenessNonce>>,
    log = {},
    key = newIdempotencyKey(),
  ) => {
    const challenges = nonce.challenges as string[];
    const events = challenges.map((challenge, i) => ({
      challenge,
      startedMs: i * 1000,
      passedMs: i * 1000 + 900,
    }));
    const challengeLog = {
      challenges,
      events,
      recordingStoppedAt: Date.now(),
      recordingDurationMs: 9000,
      ...log,
    };
    const upload = {
      fileUri: recording,
      nonce: nonce.nonce,
      challengeLog: JSON.stringify(challengeLog),
      idempotencyKey: key,
    };
    return postLivenessProof(id, upload);
  };
  const evidence = () => server.world.verificationSessions.at(-1)!.evidence.recording;
  return {...server, member, id, send, evidence};
}

test('a signed proof counts once, even if it is sent again after a lost response', async () => {
  const {id, send, evidence, trouble, requestsTo} = await startSession();
  const [first, second] = [await requestLivenessNonce(id), await requestLivenessNonce(id)];
  const key = newIdempotencyKey();
  trouble('lost', {path: `/api/verification/sessions/${id}/liveness-proof`});
  await expect(send(first, {}, key)).rejects.toMatchObject({code: 'network'});
  await send(first, {}, key);
  expect(evidence()?.finding).toBe('fine');
  expect(requestsTo(`/api/verification/sessions/${id}/liveness-proof`)).toHaveLength(2);
  // A second nonce doesn't replace the first, and each is valid for one recording.
  await expect(send(first)).rejects.toMatchObject({code: 'liveness_nonce_refused'});
  await send(second);
});

test('the time when a recording was made decides whether it counts, however late it arrives', async () => {
  const {id, send, world} = await startSession();
  const nonce = await requestLivenessNonce(id);
  const madeAt = Date.now();
  world.aheadMs = 3_600_000;
  await send(nonce, {recordingStoppedAt: madeAt});
  const late = await requestLivenessNonce(id);
  await expect(send(late, {recordingStoppedAt: Date.now() + 2 * 3_600_000})).rejects.toMatchObject({
    status: 400,
  });
});

test('a recording that lacks a move fails its check', async () => {
  const {id, send, evidence} = await startSession();
  await send(await requestLivenessNonce(id), {events: [{challenge: 'LEFT', startedMs: 0, passedMs: 900}]});
  expect(evidence()?.finding).toBe('liveness');
});

test('a token refresh that gets no answer doesn’t end the session', async () => {
  const {id, expireAccessTokens, trouble} = await startSession();
  expireAccessTokens();
  trouble('cut', {path: '/api/auth/refresh'});
  await expect(requestLivenessNonce(id)).rejects.toMatchObject({code: 'network'});
});
