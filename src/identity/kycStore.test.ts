import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {switchToOfficer} from '../core/session/officersTablet';
import {useAuthStore} from '../core/session/session';
import {secureStateStorage} from '../core/storage/secureStorage';
import {beginMemberCheck, useKYCStore} from './kycStore';

const storedCheck = async () =>
  JSON.parse((await secureStateStorage.getItem('quillmere-kyc-store')) ?? '{}').state;

let starts = 0;
/** Returns the store as it is after the app was closed and opened again. */
async function restartedStore() {
  await storedCheck();
  starts += 1;
  const module = `./kycStore.ts?start=${starts}`;
  const restarted: typeof import('./kycStore') = await import(/* @vite-ignore */ module);
  return restarted;
}
const waitForStoredCheck = ({useKYCStore: store}: Awaited<ReturnType<typeof restartedStore>>) =>
  vi.waitFor(() => expect(store.persist.hasHydrated()).toBe(true));

afterEach(() => useKYCStore.getState().reset());

test('a check continues where it was when the app was closed', async () => {
  await practice().signInAs('amina');
  const {setSessionId, setSelfie, setError} = useKYCStore.getState();
  setSessionId('session-1');
  setSelfie('file:///cache/selfie.jpg');
  setError('No connection');

  const restarted = await restartedStore();
  await waitForStoredCheck(restarted);
  expect(restarted.useKYCStore.getState()).toMatchObject({
    sessionId: 'session-1',
    selfieUri: 'file:///cache/selfie.jpg',
    currentStep: 1,
    error: null,
  });
});

test('values of a wrong type in a check stored by an older version are converted or dropped', async () => {
  const {profile} = await practice().signInAs('amina');
  const state = {
    ownerId: profile.id,
    sessionId: 7,
    selfieUri: {},
    frontImageUri: '',
    verificationResult: {id: 7, completedSteps: []},
    chipSummary: {readAt: 1_770_000_000_000},
    unsent: {selfie: {file: 7}, 'doc-front': 'file:///front.jpg'},
  };
  await secureStateStorage.setItem('quillmere-kyc-store', JSON.stringify({state, version: 0}));
  const restarted = await restartedStore();
  await waitForStoredCheck(restarted);
  expect(restarted.useKYCStore.getState()).toMatchObject({
    sessionId: '7',
    currentStep: 1,
    selfieUri: null,
    frontImageUri: '',
    verificationResult: {id: '7', status: 'PENDING', completedSteps: {}},
    chipSummary: {readAt: '2026-02-02T02:40:00.000Z', photoRead: false},
    unsent: {selfie: {}, 'doc-front': {}},
  });
});

test('a check is never shown to another member, neither at once nor after a restart', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  useKYCStore.getState().setSelfie('file:///cache/selfie.jpg');
  const aminasCheck = await secureStateStorage.getItem('quillmere-kyc-store');

  await signInAs('brian');
  expect(useKYCStore.getState().selfieUri).toBeNull();

  await secureStateStorage.setItem('quillmere-kyc-store', aminasCheck!);
  const restarted = await restartedStore();
  await waitForStoredCheck(restarted);
  expect(restarted.useKYCStore.getState().selfieUri).toBeNull();
  expect(await storedCheck()).toBeUndefined();
});

test('a stored check is kept for its member while nobody is signed in', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  useKYCStore.getState().setSessionId('session-1');
  const aminasCheck = await secureStateStorage.getItem('quillmere-kyc-store');
  useAuthStore.getState().logout();

  await secureStateStorage.setItem('quillmere-kyc-store', aminasCheck!);
  const restarted = await restartedStore();
  await waitForStoredCheck(restarted);
  await signInAs('amina');
  expect(restarted.useKYCStore.getState().sessionId).toBe('session-1');
  await signInAs('brian');
  expect(restarted.useKYCStore.getState().sessionId).toBeNull();
});

test('a reset right at the start is not undone by the stored check', async () => {
  await practice().signInAs('amina');
  useKYCStore.getState().setSessionId('session-1');
  const restarted = await restartedStore();
  restarted.useKYCStore.getState().reset();
  await waitForStoredCheck(restarted);
  expect(restarted.useKYCStore.getState().sessionId).toBeNull();
  expect((await storedCheck()).sessionId).toBeNull();
});

test("an officer's own check survives the checks of members on her tablet", async () => {
  await practice().signInAs('amina');
  const {setSessionId, setSelfie} = useKYCStore.getState();
  setSessionId('own');
  beginMemberCheck('first member');
  beginMemberCheck('second member');
  expect(useKYCStore.getState()).toMatchObject({sessionId: 'second member', currentStep: 2});
  setSelfie('file:///cache/member.jpg');
  expect(await storedCheck()).toMatchObject({sessionId: 'own', selfieUri: null});

  switchToOfficer();
  expect(useKYCStore.getState()).toMatchObject({sessionId: 'own', selfieUri: null, currentStep: 1});
  switchToOfficer();
  expect(useKYCStore.getState().sessionId).toBe('own');
});
