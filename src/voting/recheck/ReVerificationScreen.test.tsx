import {configure, screen} from '@testing-library/react';
import {afterEach, beforeEach, expect, onTestFinished, test, vi} from 'vitest';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {SpecimenHead} from '../../../practice/specimens/head/SpecimenHead';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {useUpdateStore} from '../../core/update/useUpdateStore';
import {ScreenLock} from '../../platform/ScreenLock';
import {faceEngine} from '../../platform/vision/faceEngine';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {expireToken} from './grant';

let restoreCamera: () => void;
beforeEach(async () => {
  // One still picture is enough: drawing the head for every frame would slow the face check down.
  const head = await SpecimenHead.open('baraka', 480, 640);
  const picture = head.draw().toDataURL('image/jpeg');
  head.close();
  restoreCamera = replaceCamera(() => cameraShowing(picture));
  vi.spyOn(ScreenLock, 'isAvailable').mockResolvedValue(true);
});
afterEach(() => restoreCamera());

const begin = async () => {
  const server = practice();
  await server.signInAs('amina');
  return {server, ...openScreen('ReVerification', {electionId: 'e1'})};
};
/** Enough for the camera to open, the face engine to load, and three good frames of the face. */
const longer = {timeout: 60_000};
configure({asyncUtilTimeout: longer.timeout});

test('a matching face and the screen lock lead to the ID card; once the token has expired, the checks start again', {
  timeout: 120_000,
}, async () => {
  const unlock = vi.spyOn(ScreenLock, 'confirm').mockResolvedValueOnce(false).mockResolvedValue(true);
  const {server, route, navigation} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => unlock.mock.calls.length, longer).toBe(1);
  await says(/^The screen-lock check was cancelled/);

  await press('button', 'Try again');
  await press('button', 'Confirm with your screen lock');
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
  const {token} = server.world.recheckTokens[0]!;
  expect(route()?.params).toEqual({electionId: 'e1', reAuthToken: token});

  expireToken(token);
  // Returning to the app doesn't close the ID card check: the server may still accept the token.
  document.dispatchEvent(new Event('visibilitychange'));
  expect(route()?.name).toBe('ReVerifyDocument');
  navigation.goBack();
  await says(/^These checks have run out/);
  await press('button', 'Start the face re-check');
});

test('the camera doesn’t look for her face while a member reads the help', async () => {
  vi.spyOn(faceEngine, 'get').mockReturnValue({status: 'ready', bytesLeft: 0});
  const noFace = {faces: [], imageWidth: 480, imageHeight: 640, ms: 1};
  const {calls} = vi.spyOn(QMVisionModule, 'detectFaces').mockResolvedValue(noFace).mock;
  const pause = () => new Promise(resolve => setTimeout(resolve, 700));
  await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => calls.length, longer).toBeGreaterThan(0);
  await press('button', 'Help');
  // A frame that was taken before may still be looked at.
  await pause();
  const {length: countBefore} = calls;
  await pause();
  expect(calls).toHaveLength(countBefore);
  await press('button', 'OK');
  await expect.poll(() => calls.length).toBeGreaterThan(countBefore);
});

test('while the phone is still loading its face engine, the server looks for the face', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(faceEngine, 'get').mockReturnValue({status: 'loading', bytesLeft: 3_000_000});
  const {server} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
  expect(server.requestsTo('/ml/liveness/analyze-frame').length).toBeGreaterThanOrEqual(4);
});

/** Returns while the photo of her face is still on its way to the server. */
async function beginUpload() {
  const opened = await begin();
  const {server} = opened;
  server.trouble('slow', {path: '/api/verification', seconds: 1});
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
  return opened;
}
const openAnotherApp = () => vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');

test.each(['page', 'app'])(
  'a member who opens another %s during the upload of her face isn’t asked for her screen lock',
  {
    timeout: 120_000,
  },
  async place => {
    const unlock = vi.spyOn(ScreenLock, 'confirm');
    const {server, navigation} = await beginUpload();
    if (place === 'page') navigation.navigate('Receipts');
    else openAnotherApp();
    await expect.poll(() => server.world.recheckTokens.length, longer).toBe(1);
    await new Promise(resolve => setTimeout(resolve, 700));
    expect(unlock).not.toHaveBeenCalled();
  },
);

test('a member without a screen lock finds the ID card check when she returns from another app', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(ScreenLock, 'isAvailable').mockResolvedValue(false);
  const {route} = await beginUpload();
  openAnotherApp();
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
});

test('a member who cancels while her phone is taking the photo can start again and is photographed', {
  timeout: 120_000,
}, async () => {
  // On some phones this promise never settles.
  const take = vi
    .spyOn(ImageCapture.prototype, 'getPhotoCapabilities')
    .mockReturnValue(new Promise(() => {}));
  const {server} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => take.mock.calls.length, longer).toBe(1);
  await press('button', 'Cancel the re-check');
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
});

test('while another app has the camera, the page says so', async () => {
  restoreCamera();
  restoreCamera = replaceCamera(() => {
    throw new DOMException('Taken', 'NotReadableError');
  });
  await begin();
  await press('button', 'Start the face re-check');
  await says(/^The camera does not open/);
});

test('a member who refuses the camera only when it opens is told to allow it', async () => {
  restoreCamera();
  restoreCamera = replaceCamera(() => {
    throw new DOMException('Refused', 'NotAllowedError');
  });
  await begin();
  // First the page learns from the browser that the camera is allowed.
  await new Promise(resolve => setTimeout(resolve, 700));
  await press('button', 'Start the face re-check');
  await says(/^Allow the camera in your phone settings/);
});

test('if a phone reports only at the unlock prompt that it has no screen lock, the member goes on to the ID card', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(ScreenLock, 'confirm').mockResolvedValue(null);
  const {route} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
});

test('a member whose face matches goes on to the ID card, also if the server grants no token for the cast', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(ScreenLock, 'isAvailable').mockResolvedValue(false);
  vi.spyOn(apiClient, 'reAuthUpload').mockResolvedValue({verified: true});
  const {route} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
});

test('a member whose version can no longer vote is told so before the checks, until it may vote again', async () => {
  const {server} = await begin();
  const newest = {versionName: '9.0.0', versionCode: 9_000_000, minSupportedVersionCode: 9_000_000};
  server.world.release = {...newest, releaseNotes: ''};
  onTestFinished(() => useUpdateStore.setState({result: null}));
  await useUpdateStore.getState().check();
  await says(/^This version can no longer be used to vote/);
  await screen.findByRole('button', {name: 'Update now'});
  // The organisation takes the release back.
  server.world.release = null;
  await press('button', 'Update now');
  await expect.poll(() => screen.queryByRole('button', {name: 'Update now'})).toBeNull();
});
