import {act, renderHook, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {apiClient} from '../../core/api/apiClient';
import {QMBiometricModule} from '../../platform/nativeModules/QMBiometricModule';
import {ScreenLock} from '../../platform/ScreenLock';
import {useKYCStore} from '../kycStore';
import {uploadQueue} from '../uploads/uploadQueue';
import {holdsKey} from './phoneKey';
import {useFingerprintSetup} from './useFingerprintSetup';

afterEach(async () => {
  useKYCStore.getState().reset();
  await QMBiometricModule.deleteKeys();
});

async function openSetup(hasSensor = true) {
  const server = practice();
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  vi.spyOn(ScreenLock, 'isAvailable').mockResolvedValue(hasSensor);
  const touch = vi.spyOn(ScreenLock, 'confirm').mockResolvedValue(true);
  const open = () => renderHook(() => useFingerprintSetup()).result;
  const setup = open();
  const waitForState = (state: string, page = setup) => waitFor(() => expect(page.current.state).toBe(state));
  const sentRecord = async () => {
    await uploadQueue.waitForAll(id);
    return server.world.verificationSessions.find(session => session.id === id)!.completedSteps
      .biometric_attestation?.data;
  };
  return {...server, setup, touch, open, waitForState, sentRecord};
}

test('one touch sets up a key that the server knows, and the page shows it as done when reopened', async () => {
  const {setup, waitForState, sentRecord, open} = await openSetup();
  await waitForState('ready');
  await act(() => setup.current.setUp());
  expect(setup.current.state).toBe('done');
  expect(await sentRecord()).toMatchObject({method: 'device_key_signature', outcome: 'set_up', attempts: 1});
  await waitForState('done', open());
});

test('one touch is enough even if the phone can’t store the key', async () => {
  const {setup, waitForState} = await openSetup();
  await waitForState('ready');
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await act(() => setup.current.setUp());
  expect(setup.current.state).toBe('done');
});

test('after a reset and a cancelled set-up, the phone doesn’t count as holding the member’s key', async () => {
  const {setup, waitForState, touch} = await openSetup();
  await waitForState('ready');
  await act(() => setup.current.setUp());
  await waitFor(async () => expect(await holdsKey()).toBe(true));
  await act(async () => void (await setup.current.reset()));
  touch.mockResolvedValueOnce(false);
  await act(() => setup.current.setUp());
  expect(await holdsKey()).toBe(false);
});

test('no set-up can start during a reset, because the server would delete its new key', async () => {
  const {setup, waitForState, trouble} = await openSetup();
  await waitForState('ready');
  await act(() => setup.current.setUp());
  trouble('slow', {path: '/api/biometric/reset-fingerprints', seconds: 0.5});
  act(() => void setup.current.reset());
  await waitForState('preparing');
  await waitForState('ready');
});

test('a status requested before a reset doesn’t show the deleted set-up as done', async () => {
  const {setup, waitForState, sentRecord, open} = await openSetup();
  await waitForState('ready');
  await act(() => setup.current.setUp());
  await sentRecord();
  const late = Promise.withResolvers<void>();
  const read = apiClient.getProgress;
  vi.spyOn(apiClient, 'getProgress').mockImplementationOnce(async id => {
    await late.promise;
    return read(id);
  });
  const again = open();
  await waitForState('ready', again);
  expect(await holdsKey()).toBe(true);
  await act(() => again.current.setUp());
  await act(async () => void (await again.current.reset()));
  await act(async () => {
    late.resolve();
    await new Promise(resolve => setTimeout(resolve, 100));
  });
  expect(again.current.state).toBe('ready');
});

test('a touch that the member cancels doesn’t count as a failed try, a signature that the server refuses does', async () => {
  const {setup, waitForState, touch, world, trouble} = await openSetup();
  await waitForState('ready');
  touch.mockResolvedValueOnce(false);
  await act(() => setup.current.setUp());
  expect(setup.current).toMatchObject({state: 'failed', failedTries: 0, failure: {reason: 'cancelled'}});
  // The touch takes so long that the server's challenge has expired.
  touch.mockImplementationOnce(async () => {
    world.aheadMs += 61_000;
    return true;
  });
  await act(() => setup.current.setUp());
  expect(setup.current).toMatchObject({state: 'failed', failedTries: 1, failure: {reason: 'server'}});
  expect(setup.current.failure?.message).toContain('signature (challenge expired).');
  trouble('200', {path: '/api/biometric/enroll-finger'});
  await act(() => setup.current.setUp());
  expect(setup.current.failure?.message).toContain('signature (This is not possible now.).');
});

test('if only the prompt reports that the phone has no lock, an officer confirms the member, even after a visit to the settings', async () => {
  const {setup, waitForState, touch, sentRecord} = await openSetup();
  await waitForState('ready');
  touch.mockResolvedValueOnce(null);
  await act(() => setup.current.setUp());
  const expectUnavailable = () =>
    expect(setup.current).toMatchObject({state: 'unavailable', unavailable: 'no_sensor'});
  expectUnavailable();
  const page = vi.spyOn(document, 'visibilityState', 'get');
  const goTo = (visibility: DocumentVisibilityState) =>
    act(async () => {
      page.mockReturnValue(visibility);
      document.dispatchEvent(new Event('visibilitychange'));
      await new Promise(resolve => setTimeout(resolve, 50));
    });
  // The phone's prompt may have hidden the app, so `visible` alone doesn't mean a visit to the settings.
  await goTo('visible');
  expectUnavailable();
  await goTo('hidden');
  await goTo('visible');
  await waitForState('ready');
  // If the phone still has no lock, the member can go on without another prompt.
  expect(setup.current.unavailable).toBe('no_sensor');
  act(() => setup.current.leaveToOfficer());
  expect(await sentRecord()).toMatchObject({outcome: 'officer_fallback', reason: 'no_sensor'});
});

test('without a sensor, an officer confirms the member, and the step’s record says why', async () => {
  const {setup, waitForState, sentRecord} = await openSetup(false);
  await waitForState('unavailable');
  act(() => setup.current.leaveToOfficer());
  expect(await sentRecord()).toMatchObject({outcome: 'officer_fallback', reason: 'no_sensor', attempts: 0});
});

test('if the organisation doesn’t use fingerprints, an officer confirms the member, and no retry is offered', async () => {
  const {setup, waitForState, trouble} = await openSetup();
  await waitForState('ready');
  trouble('403', {path: '/api/biometric', times: Infinity});
  await act(() => setup.current.setUp());
  expect(setup.current.state).toBe('unavailable');
});
