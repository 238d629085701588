import {screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press} from '../../app/testing';
import {ApiError, unreachableError} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {quickRetries} from '../../elections/testing';
import {useKYCStore} from '../kycStore';
import {sendUpload} from '../uploads/identityUploads';
import {uploadQueue} from '../uploads/uploadQueue';
import {normaliseSession} from '../verification/VerificationSession';

afterEach(() => {
  useKYCStore.getState().reset();
});

/** Signs in as Brian, with all steps done and everything on the server. */
async function signInReadyToSend() {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  Object.assign(server.world.settings, {wantsSignatures: false, identityCheckSeconds: 0});
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  const steps = ['personal_info', 'document_capture', 'selfie_with_id', 'liveness'];
  session.completedSteps = Object.fromEntries(steps.map(step => [step, done]));
  const kinds = ['front', 'selfie', 'recording'];
  session.evidence = Object.fromEntries(
    kinds.map(kind => [kind, {url: `/files/${kind}`, at: Date.now(), finding: 'fine'}]),
  );
  useKYCStore.getState().setSessionId(id);
  return {id, session, profile, settings: server.world.settings};
}

test('a step whose recording is still being uploaded shows "Sending", not that it must be repeated', async () => {
  const {id, session} = await signInReadyToSend();
  delete session.evidence.recording;
  const upload = Promise.withResolvers<void>();
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => upload.promise});
  openScreen('KYCResult');
  await screen.findByText('SENDING');
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
  upload.resolve();
  await waitFor(() => expect(screen.queryByText('SENDING')).toBeNull());
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
});

test('a new photo of the card opens the send, even if the page can’t ask the server about it at first', async () => {
  const {id, session} = await signInReadyToSend();
  const {front} = session.evidence;
  front!.finding = 'noCard';
  openScreen('KYCResult');
  await screen.findByText('Scan your ID card first.');
  quickRetries();
  const request = vi.spyOn(apiClient, 'getProgress').mockRejectedValueOnce(unreachableError());
  front!.finding = 'fine';
  sendUpload({kind: 'doc-front', sessionId: id, send: async () => {}});
  await expect.poll(() => request).toHaveBeenCalled();
  await waitFor(() => expect(screen.queryByText('Scan your ID card first.')).toBeNull());
});

test('an officer’s request for changes can be read offline too', async () => {
  const {id} = await signInReadyToSend();
  const returnedSession = {id, status: 'REVISION_REQUESTED', reviewNotes: 'The selfie is dark'};
  useKYCStore.getState().setVerificationResult(normaliseSession(returnedSession));
  vi.spyOn(apiClient, 'getVerificationSession').mockRejectedValue(unreachableError());
  openScreen('KYCResult');
  await screen.findByText('“The selfie is dark”');
  // What was missing when the officer asked may have arrived since.
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
});

test('a liveness check that has just been repeated isn’t asked for again', async () => {
  const {id, session} = await signInReadyToSend();
  session.evidence.recording = {url: '/files/recording', at: 0, finding: 'liveness'};
  openScreen('KYCResult');
  const redoButton = () => screen.queryByRole('button', {name: /^Redo the liveness check/});
  await waitFor(() => expect(redoButton()).toBeTruthy());
  const upload = Promise.withResolvers<void>();
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => upload.promise});
  await waitFor(() => expect(redoButton()).toBeNull());
  // The response with the server's new verdict never comes.
  vi.spyOn(apiClient, 'getProgress').mockReturnValue(new Promise(() => {}));
  upload.resolve();
  await expect.poll(() => uploadQueue.list()).toMatchObject([{status: 'done'}]);
  await expect(waitFor(() => expect(redoButton()).toBeTruthy(), {timeout: 500})).rejects.toThrow();
});

test('a refused recording is asked for again, even if the progress can’t be read', async () => {
  const {id, session} = await signInReadyToSend();
  sendUpload({kind: 'liveness-video', sessionId: id, send: async () => {}});
  await expect.poll(() => uploadQueue.list()).toMatchObject([{status: 'done'}]);
  session.evidence.recording = {url: '/files/recording', at: 0, finding: 'liveness'};
  vi.spyOn(apiClient, 'getProgress').mockRejectedValue(unreachableError());
  openScreen('KYCResult');
  const redoButton = () => screen.queryByRole('button', {name: /^Redo the liveness check/});
  await waitFor(() => expect(redoButton()).toBeTruthy());
  // The response with the verdict on the next recording never comes.
  vi.spyOn(apiClient, 'getVerificationSession').mockReturnValue(new Promise(() => {}));
  sendUpload({kind: 'liveness-video', sessionId: id, send: async () => {}});
  await expect.poll(() => uploadQueue.list().map(({status}) => status)).toEqual(['done', 'done']);
  await expect(waitFor(() => expect(redoButton()).toBeTruthy(), {timeout: 500})).rejects.toThrow();
});

test('after a repeated step, the new checks don’t begin with the results of the earlier ones', async () => {
  const {session} = await signInReadyToSend();
  session.status = 'REVISION_REQUESTED';
  session.checks = {startedAt: 0, endsAt: 1, finding: 'face'};
  vi.spyOn(apiClient, 'processVerification').mockReturnValue(new Promise(() => {}));
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText('Checks running');
  expect(screen.queryByText("DIDN'T PASS")).toBeNull();
});

test('a screen reader announces a send only once the server has confirmed it', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {settings} = await signInReadyToSend();
  settings.identityCheckSeconds = 60;
  vi.spyOn(apiClient, 'processVerification').mockRejectedValueOnce(unreachableError());
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText(/^Could not reach Quillmere/);
  expect(say).not.toHaveBeenCalledWith('Sent · checks running');
  await press('button', 'Send for review');
  await expect.poll(() => say).toHaveBeenCalledWith('Sent · checks running');
});

test('while the checks run, the page polls the server with only one request at a time', async () => {
  const {session} = await signInReadyToSend();
  session.status = 'PROCESSING';
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('KYCResult');
  await screen.findByRole('button', {name: /^Leave/});
  const request = vi.spyOn(apiClient, 'getVerificationSession').mockReturnValue(new Promise(() => {}));
  vi.advanceTimersByTime(30_000);
  expect(request).toHaveBeenCalledTimes(1);
});

test('a send that was stopped by a lost connection continues once the phone is back online', async () => {
  const {id, session} = await signInReadyToSend();
  const send = vi.fn(() => Promise.reject(new Error('No connection')));
  sendUpload({kind: 'selfie', sessionId: id, send});
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText("One upload didn't reach Quillmere", undefined, {timeout: 15_000});
  expect(uploadQueue.list()).toMatchObject([{status: 'failed'}]);

  send.mockResolvedValue(undefined as never);
  window.dispatchEvent(new Event('online'));
  await screen.findByText(/^Under review by/, undefined, {timeout: 10_000});
  expect(session.status).toBe('ML_COMPLETE');
});

/** Sends for review during the upload of the selfie, and skips the two minutes of waiting. */
async function sendDuringUpload() {
  const server = await signInReadyToSend();
  const selfie = Promise.withResolvers<void>();
  sendUpload({kind: 'selfie', sessionId: server.id, send: () => selfie.promise});
  vi.spyOn(uploadQueue, 'waitForAll').mockResolvedValueOnce({ok: false, failed: [], timedOut: true});
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText('Still sending after two minutes');
  return {...server, selfie};
}

test('a send that gave up waiting after two minutes continues once everything has arrived', async () => {
  const {selfie, session} = await sendDuringUpload();
  selfie.resolve();
  await screen.findByText(/^Under review by/, undefined, {timeout: 10_000});
  expect(session.status).toBe('ML_COMPLETE');
});

test('if a photo is refused after a send has stopped waiting for it, the page doesn’t offer to keep waiting', async () => {
  const {selfie} = await sendDuringUpload();
  selfie.reject(new ApiError('The photo is too large', 413));
  await screen.findByText("One upload didn't reach Quillmere");
  expect(screen.queryByText(/Keep waiting/)).toBeNull();
});

test.each([
  ['got no answer', new Error('No connection')],
  ['was refused', new ApiError('No', 403)],
])('a step record that %s is sent again when the member sends for review', async (_, failure) => {
  const {id, session} = await signInReadyToSend();
  const record = vi.fn(() => Promise.reject(failure));
  sendUpload({kind: 'fingerprint-step', sessionId: id, send: record});
  await uploadQueue.waitForAll(id);
  record.mockResolvedValue(undefined as never);
  record.mockClear();
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText(/^Under review by/, undefined, {timeout: 10_000});
  expect(record).toHaveBeenCalledOnce();
  expect(session.status).toBe('ML_COMPLETE');
});

test('a refresh shows the officer’s new decision', async () => {
  const {session} = await signInReadyToSend();
  session.status = 'ML_COMPLETE';
  openScreen('KYCResult');
  await screen.findByText(/^Under review by/);
  session.status = 'COMPLETED';
  await press('button', 'Refresh');
  await waitFor(() => expect(screen.queryByText(/^Under review by/)).toBeNull());
});

test('once the result page shows the member as verified, her profile says so too', async () => {
  const {session, profile} = await signInReadyToSend();
  session.status = 'ML_COMPLETE';
  openScreen('KYCResult');
  await screen.findByText(/^Under review by/);
  session.status = 'COMPLETED';
  profile.kycStatus = 'VERIFIED';
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => useAuthStore.getState().user?.kycStatus).toBe('VERIFIED');
});
