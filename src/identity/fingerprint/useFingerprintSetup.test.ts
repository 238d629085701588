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
  vi.restoreAllMocks();
  useKYCStore.getState().reset();
  await QMBiometricModule.deleteKeys();
});

async function opened(hasSensor = true) {
  const server = practice();
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  vi.spyOn(ScreenLock, 'isThere').mockResolvedValue(hasSensor);
  const touch = vi.spyOn(ScreenLock, 'confirm').mockResolvedValue(true);
  const open = () => renderHook(() => useFingerprintSetup()).result;
  const setup = open();
  const becomes = (state: string, page = setup) => waitFor(() => expect(page.current.state).toBe(state));
  const recorded = async () => {
    await uploadQueue.waitForAll(id);
    return server.world.verificationSessions.find(session => session.id === id)!.completedSteps
      .biometric_attestation?.data;
  };
  return {...server, setup, touch, open, becomes, recorded};
}

test('one touch sets up a key that the server knows, and the page finds it again', async () => {
  const {setup, becomes, recorded, open} = await opened();
  await becomes('ready');
  await act(() => setup.current.setUp());
  expect(setup.current.state).toBe('done');
  expect(await recorded()).toMatchObject({method: 'device_key_signature', outcome: 'set_up', attempts: 1});
  await becomes('done', open());
});

test('one touch does also where the phone can’t keep the key', async () => {
  const {setup, becomes} = await opened();
  await becomes('ready');
  vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  await act(() => setup.current.setUp());
  expect(setup.current.state).toBe('done');
});

test('a set-up that was reset and then broken off isn’t taken for the one before', async () => {
  const {setup, becomes, touch} = await opened();
  await becomes('ready');
  await act(() => setup.current.setUp());
  await waitFor(async () => expect(await holdsKey()).toBe(true));
  await act(async () => void (await setup.current.reset()));
  touch.mockResolvedValueOnce(false);
  await act(() => setup.current.setUp());
  expect(await holdsKey()).toBe(false);
});

test('while a reset is on its way nothing is set up that it would delete', async () => {
  const {setup, becomes, trouble} = await opened();
  await becomes('ready');
  await act(() => setup.current.setUp());
  trouble('slow', {path: '/api/biometric/reset-fingerprints', seconds: 0.5});
  act(() => void setup.current.reset());
  await becomes('preparing');
  await becomes('ready');
});

test('a status that was asked for before a reset doesn’t bring the set-up back', async () => {
  const {setup, becomes, recorded, open} = await opened();
  await becomes('ready');
  await act(() => setup.current.setUp());
  await recorded();
  const late = Promise.withResolvers<void>();
  const read = apiClient.getProgress;
  vi.spyOn(apiClient, 'getProgress').mockImplementationOnce(async id => {
    await late.promise;
    return read(id);
  });
  const again = open();
  await becomes('ready', again);
  expect(await holdsKey()).toBe(true);
  await act(() => again.current.setUp());
  await act(async () => void (await again.current.reset()));
  await act(async () => {
    late.resolve();
    await new Promise(resolve => setTimeout(resolve, 100));
  });
  expect(again.current.state).toBe('ready');
});

test('a touch that the member breaks off doesn’t count as a failure, a refused one does', async () => {
  const {setup, becomes, touch, world, trouble} = await opened();
  await becomes('ready');
  touch.mockResolvedValueOnce(false);
  await act(() => setup.current.setUp());
  expect(setup.current).toMatchObject({state: 'failed', failedTries: 0, failure: {reason: 'cancelled'}});
  // The touch takes longer than the server waits for it.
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

test('a phone that says only when asked that it has no lock leaves her to an officer, also when she has been to its settings', async () => {
  const {setup, becomes, touch, recorded} = await opened();
  await becomes('ready');
  touch.mockResolvedValueOnce(null);
  await act(() => setup.current.setUp());
  const isLeft = () => expect(setup.current).toMatchObject({state: 'unavailable', unavailable: 'no_sensor'});
  isLeft();
  const page = vi.spyOn(document, 'visibilityState', 'get');
  const goTo = (visibility: DocumentVisibilityState) =>
    act(async () => {
      page.mockReturnValue(visibility);
      document.dispatchEvent(new Event('visibilitychange'));
      await new Promise(resolve => setTimeout(resolve, 50));
    });
  // The phone's own question may have hidden the app, which comes back only then.
  await goTo('visible');
  isLeft();
  await goTo('hidden');
  await goTo('visible');
  await becomes('ready');
  // Where it still has none, she needn't ask it again.
  expect(setup.current.unavailable).toBe('no_sensor');
  act(() => setup.current.leaveToOfficer());
  expect(await recorded()).toMatchObject({outcome: 'officer_fallback', reason: 'no_sensor'});
});

test('without a sensor an officer stands in, and the record says why', async () => {
  const {setup, becomes, recorded} = await opened(false);
  await becomes('unavailable');
  act(() => setup.current.leaveToOfficer());
  expect(await recorded()).toMatchObject({outcome: 'officer_fallback', reason: 'no_sensor', attempts: 0});
});
