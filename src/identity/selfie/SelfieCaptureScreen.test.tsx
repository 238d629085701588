import {screen} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {faceEngine} from '../../platform/vision/faceEngine';
import {type DetectedFace, QMVisionModule} from '../../platform/vision/QMVisionModule';
import {queryAllBySpokenLabel} from '../../ui/testing';
import {useKYCStore} from '../kycStore';

let restoreCamera = () => {};
beforeEach(() => {
  vi.spyOn(faceEngine, 'want').mockReturnValue(() => {});
  vi.spyOn(faceEngine, 'get').mockReturnValue({status: 'ready', bytesLeft: 0});
});
afterEach(() => {
  restoreCamera();
  useKYCStore.getState().reset();
});

/** Signs in a member in the middle of a verification, whose camera shows faces of these widths. */
async function signInWithCamera(camera: {faces: number[]}) {
  const server = practice();
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  const faces = camera.faces.map((width, place) => ({x: place * 400, y: 100, width, height: width}));
  vi.spyOn(QMVisionModule, 'detectFaces').mockResolvedValue({
    faces: faces as DetectedFace[],
    imageWidth: 960,
    imageHeight: 720,
    ms: 1,
  });
  return {...server, session: server.world.verificationSessions.find(known => known.id === id)!};
}

test('the selfie is taken automatically, and arrives even if the member leaves at once', async () => {
  const {session} = await signInWithCamera({faces: [240, 48]});
  const {route, navigation} = openScreen('SelfieCapture');
  await says('Selfie with ID captured');
  navigation.navigate('KYCHome');
  await expect.poll(() => session.evidence.selfie).toBeTruthy();
  await expect
    .poll(() => session.completedSteps.selfie_with_id)
    .toMatchObject({
      data: {capture: 'auto', phoneCheck: {checked: 'face-and-card-photo-in-view', cardFaceShare: 0.05}},
    });
  expect(route()).toMatchObject({name: 'KYCHome'});
});

test('no selfie is taken while the member reads the help', async () => {
  await signInWithCamera({faces: [240, 48]});
  openScreen('SelfieCapture');
  await press('button', 'Help');
  await new Promise(resolve => setTimeout(resolve, 2500));
  expect(screen.queryByText('Selfie with ID captured')).toBeNull();
  await press('button', 'Got it');
  await says('Selfie with ID captured');
});

test('if the app closes while the selfie is being shrunk, the photo and its record are already stored', async () => {
  await signInWithCamera({faces: [240, 48]});
  const shrunk = Promise.withResolvers<{uri: string; bytes: number}>();
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockReturnValue(shrunk.promise);
  openScreen('SelfieCapture');
  await says('Selfie with ID captured');
  expect(useKYCStore.getState().unsent).toMatchObject({
    selfie: {file: expect.stringContaining('.jpg')},
    'selfie-step': {data: {capture: 'auto'}},
  });
  shrunk.resolve({uri: 'file:///gone.jpg', bytes: 1});
});

test('a selfie that is retaken while it is being shrunk is never sent, and neither is its record', async () => {
  const {session, requestsTo} = await signInWithCamera({faces: [240, 48]});
  const shrunk = Promise.withResolvers<{uri: string; bytes: number}>();
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockReturnValueOnce(shrunk.promise).mockRejectedValue(new Error());
  openScreen('SelfieCapture');
  await says('Selfie with ID captured');
  await press('button', 'Retake');
  expect(useKYCStore.getState().unsent).toEqual({});
  // The next selfie is taken without waiting for the first.
  await says('Selfie with ID captured');
  shrunk.resolve({uri: 'file:///rejected.jpg', bytes: 1});
  await expect.poll(() => session.completedSteps.selfie_with_id).toMatchObject({data: {bytes: null}});
  await expect.poll(() => session.evidence.selfie).toBeTruthy();
  expect(requestsTo(`/api/verification/sessions/${session.id}/selfie`)).toHaveLength(1);
});

test('while the face detector loads, the page says so, and the member can already take the photo', async () => {
  vi.mocked(faceEngine.get).mockReturnValue({status: 'loading', bytesLeft: 1_200_000});
  await signInWithCamera({faces: [240, 48]});
  openScreen('SelfieCapture');
  await says('Loading the check · 1.2 MB left');
  await screen.findByRole('button', {name: 'Take the photo'});
  expect(QMVisionModule.detectFaces).not.toHaveBeenCalled();
});

test('if the phone never sees the card, the member can still take the photo and go on', async () => {
  const {session} = await signInWithCamera({faces: [240]});
  const {route} = openScreen('SelfieCapture');
  await says('Face found · now your card');
  for (const check of ['Your face, passed', 'Card photo: not yet', 'Held still: not yet']) {
    expect(queryAllBySpokenLabel(check)).toHaveLength(1);
  }
  await press('button', 'Take the photo');
  await expect.poll(route).toMatchObject({name: 'Liveness'});
  await expect
    .poll(() => session.completedSteps.selfie_with_id)
    .toMatchObject({
      data: {capture: 'manual', phoneCheck: {checked: 'not-confirmed-before-manual-photo'}},
    });
});
