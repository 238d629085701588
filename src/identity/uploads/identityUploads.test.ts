import {NativeModules} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {apiClient} from '../../core/api/apiClient';
import {switchToMember, switchToOfficer} from '../../core/session/officersTablet';
import {useAuthStore} from '../../core/session/session';
import {forgetNonces} from '../../core/signing/noncePool';
import {writeFile} from '../../platform/Files';
import {beginMemberCheck, updateInSession, useKYCStore} from '../kycStore';
import {sendUpload} from './identityUploads';
import {uploadQueue} from './uploadQueue';

const photo = (name = 'selfie') =>
  writeFile(`camera/${name}.jpg`, new Blob(['a photo'], {type: 'image/jpeg'}));
const jobs = () => uploadQueue.list().map(({key, status}) => `${key} ${status}`);

async function beginSession(name: 'brian' | 'amina' = 'brian') {
  // Photos are sent as they are: the code that shrinks them takes long to load.
  vi.spyOn(NativeModules.QMVisionModule!, 'resizeJpeg').mockRejectedValue(new Error());
  const server = practice();
  const member = await server.signInAs(name);
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  return {...server, member, id, session};
}

afterEach(() => {
  useKYCStore.getState().reset();
  useAuthStore.getState().logout();
});

test('a photo and its step record are kept until they have arrived', async () => {
  const {id, session} = await beginSession();
  const file = await photo();
  sendUpload({kind: 'selfie', sessionId: id, file});
  sendUpload({kind: 'selfie-step', sessionId: id, data: {capture: 'auto'}});
  expect(useKYCStore.getState().unsent).toEqual({selfie: {file}, 'selfie-step': {data: {capture: 'auto'}}});
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
  expect(session.evidence.selfie).toBeTruthy();
  expect(session.completedSteps.selfie_with_id).toMatchObject({data: {capture: 'auto'}});
  expect(useKYCStore.getState().unsent).toEqual({});
});

test('a retaken photo is kept until it has arrived, even if the earlier photo already has', async () => {
  const {id} = await beginSession();
  const arrival = Promise.withResolvers<void>();
  sendUpload({kind: 'selfie', sessionId: id, file: 'first', send: () => arrival.promise});
  sendUpload({kind: 'selfie', sessionId: id, file: 'second', send: () => new Promise(() => {})});
  arrival.resolve();
  await vi.waitFor(() => expect(jobs()).toEqual([`selfie:${id} done`, `selfie:${id} running`]));
  expect(useKYCStore.getState().unsent).toEqual({selfie: {file: 'second'}});
});

test('a photo and a record that couldn’t be signed, because no nonce came, are sent again automatically', async () => {
  const {id, session, world, trouble} = await beginSession();
  world.settings.wantsSignatures = true;
  forgetNonces();
  trouble('lost', {path: '/api/devices/app-key/nonce', times: 2});
  sendUpload({kind: 'selfie', sessionId: id, file: await photo()});
  sendUpload({kind: 'selfie-step', sessionId: id, data: {capture: 'auto'}});
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
  expect(session.evidence.selfie).toBeTruthy();
  expect(session.completedSteps.selfie_with_id).toMatchObject({data: {capture: 'auto'}});
});

test('after a restart, unsent uploads are sent, and those that can’t be sent any more are shown as failed', async () => {
  const {id, session} = await beginSession();
  uploadQueue.drop(() => true);
  // As a restart does, put the stored check into the store.
  useKYCStore.setState({sessionId: null});
  const unsent = {
    selfie: {file: await photo()},
    'selfie-step': {data: {capture: 'auto'}},
    'doc-front': {file: 'file:///camera/gone.jpg'},
    'liveness-video': {file: 'file:///camera/liveness.mp4'},
  };
  useKYCStore.setState({sessionId: id, unsent});
  const {ok, failed} = await uploadQueue.waitForAll(id);
  expect(ok).toBe(false);
  expect(failed.map(({error}) => error)).toEqual([
    'The photo is no longer on this phone. Take it again.',
    'The app closed before this was sent. Do the step again.',
  ]);
  expect(session.evidence.selfie).toBeTruthy();
  expect(session.completedSteps.selfie_with_id).toMatchObject({data: {capture: 'auto'}});
});

test('a selfie refused because its session was already sent isn’t sent again after a restart', async () => {
  const {id, session} = await beginSession();
  session.status = 'ML_COMPLETE';
  sendUpload({kind: 'selfie', sessionId: id, file: await photo()});
  expect(await uploadQueue.waitForAll(id)).toMatchObject({failed: [{refused: true}]});
  session.status = 'REVISION_REQUESTED';
  useKYCStore.setState({sessionId: null});
  useKYCStore.setState({sessionId: id});
  await uploadQueue.waitForAll(id);
  expect(session.evidence.selfie).toBeUndefined();
});

test('a photo that is ready too late never goes into another session', async () => {
  const {id, requestsTo} = await beginSession();
  const shrunk = Promise.withResolvers<never>();
  const shrinks = vi.spyOn(NativeModules.QMVisionModule!, 'resizeJpeg').mockReturnValue(shrunk.promise);
  sendUpload({kind: 'selfie', sessionId: id, file: await photo('large')});
  await vi.waitFor(() => expect(shrinks).toHaveBeenCalled());
  useKYCStore.getState().setSelfie('file:///camera/selfie.jpg');
  useKYCStore.getState().setSessionId('another');
  shrunk.reject(new Error());
  updateInSession(id, check => check.setSelfie('file:///camera/late.jpg'));
  sendUpload({kind: 'doc-front', sessionId: id, file: 'file:///camera/late.jpg'});
  await new Promise(resolve => setTimeout(resolve, 200));
  expect(useKYCStore.getState()).toMatchObject({selfieUri: null, unsent: {}});
  expect(jobs()).toEqual([]);
  expect(requestsTo(`/api/verification/sessions/${id}/selfie`)).toEqual([]);
});

test("an officer's own uploads wait while she checks a member", async () => {
  const {id, session, trouble, endTrouble} = await beginSession();
  trouble('503', {path: '/api/verification', times: Infinity});
  sendUpload({kind: 'selfie', sessionId: id, file: await photo()});
  beginMemberCheck('a member');
  expect(jobs()).toEqual([]);
  endTrouble();
  switchToOfficer();
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
  expect(session.evidence.selfie).toBeTruthy();
});

test.each([
  ['arrives', 1],
  ['fails', 2],
])(
  "an officer's recording that %s while her tablet serves a member is sent %i time(s)",
  async (end, times) => {
    const {id} = await beginSession();
    const sending = Promise.withResolvers<void>();
    const send = vi.fn(() => Promise.resolve()).mockReturnValueOnce(sending.promise);
    sendUpload({kind: 'liveness-video', sessionId: id, send});
    switchToMember();
    if (end === 'arrives') sending.resolve();
    else sending.reject(new Error('No connection'));
    await sending.promise.catch(() => {});
    switchToOfficer();
    expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
    expect(send).toHaveBeenCalledTimes(times);
    expect(useKYCStore.getState().unsent).toEqual({});
  },
);

test('a refused step record doesn’t stop the send for review, a refused photo does', async () => {
  const {id, session} = await beginSession();
  session.status = 'PROCESSING';
  sendUpload({kind: 'fingerprint-step', sessionId: id, data: {}});
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
  expect(jobs()).toEqual([`fingerprint-step:${id} failed`]);
  sendUpload({kind: 'selfie', sessionId: id, file: await photo()});
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: false, failed: [{refused: true}]});
});
