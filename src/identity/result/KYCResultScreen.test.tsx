import {screen, waitFor} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press} from '../../app/testing';
import {ApiError, unreachable} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {useKYCStore} from '../kycStore';
import {sendUpload} from '../uploads/identityUploads';
import {uploadQueue} from '../uploads/uploadQueue';
import {normaliseSession} from '../verification/VerificationSession';

afterEach(() => {
  vi.useRealTimers();
  useKYCStore.getState().reset();
  vi.restoreAllMocks();
});

/** All steps are taken, and the server has what belongs to them. */
async function ready() {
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

test('a step whose recording is still on its way reads "Sending", not that it must be done again', async () => {
  const {id, session} = await ready();
  delete session.evidence.recording;
  const arrives = Promise.withResolvers<void>();
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => arrives.promise});
  openScreen('KYCResult');
  await screen.findByText('SENDING');
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
  arrives.resolve();
  await waitFor(() => expect(screen.queryByText('SENDING')).toBeNull());
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
});

test('what an officer has asked for can be read without a connection too', async () => {
  const {id} = await ready();
  const asked = {id, status: 'REVISION_REQUESTED', reviewNotes: 'The selfie is dark'};
  useKYCStore.getState().setVerificationResult(normaliseSession(asked));
  vi.spyOn(apiClient, 'getVerificationSession').mockRejectedValue(unreachable());
  openScreen('KYCResult');
  await screen.findByText('“The selfie is dark”');
  // What was missing when the officer asked may have arrived since.
  expect(screen.queryByText(/isn't with Quillmere/)).toBeNull();
});

test('a liveness check that has just been done anew isn’t asked for once more', async () => {
  const {id, session} = await ready();
  session.evidence.recording = {url: '/files/recording', at: 0, finding: 'liveness'};
  openScreen('KYCResult');
  const asksAnew = () => screen.queryByRole('button', {name: /^Redo the liveness check/});
  await waitFor(() => expect(asksAnew()).toBeTruthy());
  const arrives = Promise.withResolvers<void>();
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => arrives.promise});
  await waitFor(() => expect(asksAnew()).toBeNull());
  // What the server says by now never comes.
  vi.spyOn(apiClient, 'getProgress').mockReturnValue(new Promise(() => {}));
  arrives.resolve();
  await expect.poll(() => uploadQueue.list()).toMatchObject([{status: 'done'}]);
  await expect(waitFor(() => expect(asksAnew()).toBeTruthy(), {timeout: 500})).rejects.toThrow();
});

test('a recording that the server has refused is asked for anew, also while its progress is lost', async () => {
  const {id, session} = await ready();
  sendUpload({kind: 'liveness-video', sessionId: id, send: async () => {}});
  await expect.poll(() => uploadQueue.list()).toMatchObject([{status: 'done'}]);
  session.evidence.recording = {url: '/files/recording', at: 0, finding: 'liveness'};
  vi.spyOn(apiClient, 'getProgress').mockRejectedValue(unreachable());
  openScreen('KYCResult');
  const asksAnew = () => screen.queryByRole('button', {name: /^Redo the liveness check/});
  await waitFor(() => expect(asksAnew()).toBeTruthy());
  // What the server says of the next one never comes.
  vi.spyOn(apiClient, 'getVerificationSession').mockReturnValue(new Promise(() => {}));
  sendUpload({kind: 'liveness-video', sessionId: id, send: async () => {}});
  await expect.poll(() => uploadQueue.list().map(({status}) => status)).toEqual(['done', 'done']);
  await expect(waitFor(() => expect(asksAnew()).toBeTruthy(), {timeout: 500})).rejects.toThrow();
});

test('who can’t see the page hears that what she sent has arrived, and not before', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const {settings} = await ready();
  settings.identityCheckSeconds = 60;
  vi.spyOn(apiClient, 'processVerification').mockRejectedValueOnce(unreachable());
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText(/^Could not reach Quillmere/);
  expect(say).not.toHaveBeenCalledWith('Sent · checks running');
  await press('button', 'Send for review');
  await expect.poll(() => say).toHaveBeenCalledWith('Sent · checks running');
});

test('while the server checks it is asked how far it is, on a slow line one question at a time', async () => {
  const {session} = await ready();
  session.status = 'PROCESSING';
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('KYCResult');
  await screen.findByRole('button', {name: /^Leave/});
  const ask = vi.spyOn(apiClient, 'getVerificationSession').mockReturnValue(new Promise(() => {}));
  vi.advanceTimersByTime(30_000);
  expect(ask).toHaveBeenCalledTimes(1);
});

test('a send that a lost line has stopped goes on once the phone is back online', async () => {
  const {id, session} = await ready();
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

/** The selfie is still on its way after two minutes, which are over at once. */
async function stillSending() {
  const server = await ready();
  const selfie = Promise.withResolvers<void>();
  sendUpload({kind: 'selfie', sessionId: server.id, send: () => selfie.promise});
  vi.spyOn(uploadQueue, 'waitForAll').mockResolvedValueOnce({ok: false, failed: [], timedOut: true});
  openScreen('KYCResult');
  await press('button', 'Send for review');
  await screen.findByText('Still sending after two minutes');
  return {...server, selfie};
}

test('a send that has waited two minutes for a slow line goes on once all has arrived', async () => {
  const {selfie, session} = await stillSending();
  selfie.resolve();
  await screen.findByText(/^Under review by/, undefined, {timeout: 10_000});
  expect(session.status).toBe('ML_COMPLETE');
});

test('a photo that is refused after two minutes isn’t waited for', async () => {
  const {selfie} = await stillSending();
  selfie.reject(new ApiError('The photo is too large', 413));
  await screen.findByText("One upload didn't reach Quillmere");
  expect(screen.queryByText(/Keep waiting/)).toBeNull();
});

test.each([
  ['got no answer', new Error('No connection')],
  ['was refused', new ApiError('No', 403)],
])('a step record that %s is tried again when she sends for review', async (_, failure) => {
  const {id, session} = await ready();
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

test('a pull brings what the officer has decided since', async () => {
  const {session} = await ready();
  session.status = 'ML_COMPLETE';
  openScreen('KYCResult');
  await screen.findByText(/^Under review by/);
  session.status = 'COMPLETED';
  await press('button', 'Refresh');
  await waitFor(() => expect(screen.queryByText(/^Under review by/)).toBeNull());
});

test('once she reads that she is verified, no other page asks her for it', async () => {
  const {session, profile} = await ready();
  session.status = 'ML_COMPLETE';
  openScreen('KYCResult');
  await screen.findByText(/^Under review by/);
  session.status = 'COMPLETED';
  profile.kycStatus = 'VERIFIED';
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.poll(() => useAuthStore.getState().user?.kycStatus).toBe('VERIFIED');
});
