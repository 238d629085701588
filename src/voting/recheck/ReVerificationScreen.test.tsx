import {configure} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {cameraBefore} from '../../../practice/specimens/cardCamera';
import {SpecimenHead} from '../../../practice/specimens/head/SpecimenHead';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {ScreenLock} from '../../platform/ScreenLock';
import {faceEngine} from '../../platform/vision/faceEngine';
import {refuseToken} from './grant';

let bringBack: () => void;
beforeEach(async () => {
  // She holds still, so one picture does. Drawing her anew all the time would take the face check's own time.
  const head = await SpecimenHead.open('baraka', 480, 640);
  const picture = head.draw().toDataURL('image/jpeg');
  head.close();
  bringBack = replaceCamera(() => cameraBefore(picture));
  vi.spyOn(ScreenLock, 'isThere').mockResolvedValue(true);
});
afterEach(() => {
  vi.restoreAllMocks();
  bringBack();
});

const begin = async () => {
  const server = practice();
  await server.signInAs('amina');
  return {server, ...openScreen('ReVerification', {electionId: 'e1'})};
};
/** The camera opens, the face engine loads, and it takes three good looks. */
const longer = {timeout: 60_000};
configure({asyncUtilTimeout: longer.timeout});

test('a matching face and the screen lock lead on to the ID card; a token that ended begins anew', {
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

  refuseToken(token);
  navigation.goBack();
  await says(/^These checks have run out/);
  await press('button', 'Start the face re-check');
});

test('nobody waits for the face engine on a weak line: until it has come, the server looks', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(faceEngine, 'get').mockReturnValue({status: 'loading', bytesLeft: 3_000_000});
  const {server} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
  expect(server.requestsTo('/ml/liveness/analyze-frame').length).toBeGreaterThanOrEqual(4);
});

test('what was cancelled stays cancelled', {timeout: 120_000}, async () => {
  const unlock = vi.spyOn(ScreenLock, 'confirm');
  const {server, navigation} = await begin();
  server.trouble('slow', {path: '/api/verification', seconds: 1});
  await press('button', 'Start the face re-check');
  await expect.poll(() => server.requestsTo('/api/verification/re-auth-upload').length, longer).toBe(1);
  navigation.navigate('Receipts');
  await expect.poll(() => server.world.recheckTokens.length, longer).toBe(1);
  await new Promise(resolve => setTimeout(resolve, 700));
  expect(unlock).not.toHaveBeenCalled();
});

test('who goes back while her phone still takes the photo is photographed when she begins anew', {
  timeout: 120_000,
}, async () => {
  // Some phones never answer.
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
  bringBack();
  bringBack = replaceCamera(() => {
    throw new DOMException('Taken', 'NotReadableError');
  });
  await begin();
  await press('button', 'Start the face re-check');
  await says(/^The camera does not open/);
});

test('who refuses the camera only as it opens is told to allow it', async () => {
  bringBack();
  bringBack = replaceCamera(() => {
    throw new DOMException('Refused', 'NotAllowedError');
  });
  await begin();
  // The browser says first that the camera is allowed.
  await new Promise(resolve => setTimeout(resolve, 700));
  await press('button', 'Start the face re-check');
  await says(/^Allow the camera in your phone settings/);
});

test('a phone that says only when asked that it has no screen lock leads on to the ID card', {
  timeout: 120_000,
}, async () => {
  vi.spyOn(ScreenLock, 'confirm').mockResolvedValue(null);
  const {route} = await begin();
  await press('button', 'Start the face re-check');
  await expect.poll(() => route()?.name, longer).toBe('ReVerifyDocument');
});
