import {act, configure, screen} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {cardJudge} from '../../identity/cardRead/photoChecks';
import {framesNeeded} from './cardFrames';

// Enough for three good frames of the card, its photo and upload, while the reader of the card's back loads.
const longer = 40_000;
configure({asyncUtilTimeout: longer});

let restoreCamera = () => {};
afterEach(() => restoreCamera());

test('if the card doesn’t match, its photos stay for another try; if it matches, the ballot opens', {
  timeout: 120_000,
}, async () => {
  const server = practice();
  await server.signInAs('amina');
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['back-easy-001']!));
  server.world.recheckFinding = 'otherCard';
  const params = {electionId: 'e1', reAuthToken: 'token'};
  const {route, navigation} = openScreen('ReVerifyDocument', params);
  await says('FRONT CAPTURED');

  await press('button', /^Check my ID/);
  await says('The ID number differs; The date of birth differs');
  expect(screen.getByLabelText('Front of your ID, captured')).toBeTruthy();
  // A photo that the camera takes by itself doesn't remove the message.
  await press('tab', /^Back/);
  await says('BACK CAPTURED');
  await says('The ID number differs; The date of birth differs');

  server.world.recheckFinding = 'match';
  await press('button', /^Check my ID/);
  await says(/^Your ID matches/);
  // If the member leaves before the ballot opens, it opens when she returns.
  navigation.navigate('Receipts');
  await new Promise(resolve => setTimeout(resolve, 1600));
  navigation.goBack();
  await expect.poll(route, {timeout: longer}).toMatchObject({name: 'Voting', params});
});

test('if a member leaves out the back of her card and the comparison fails, the camera doesn’t look for the back again', {
  timeout: 120_000,
}, async () => {
  const server = practice();
  await server.signInAs('amina');
  server.world.recheckFinding = 'otherCard';
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  openScreen('ReVerifyDocument', {electionId: 'e1', reAuthToken: 'token'});
  await says('FRONT CAPTURED');
  vi.spyOn(cardJudge, 'checkLiveFrame').mockResolvedValue({up: true, frameCheck: null});
  await says(/^Turn your card over/);
  await press('button', /^Check my ID/);
  await says(/^The ID number differs/);
  screen.getByLabelText('Front of your ID, captured');
});

/** True if the whole picture of the camera is in view. */
const isPictureWhole = () => {
  const {top = 0, bottom = 0, left = 0} = document.querySelector('video')?.getBoundingClientRect() ?? {};
  const isSeen = (y: number) =>
    document.elementsFromPoint(left + 40, y).some(({tagName}) => tagName === 'VIDEO');
  return isSeen(top + 20) && isSeen(bottom - 20);
};

test('on a phone held sideways, the whole camera picture is in view', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(692, 280);
  await practice().signInAs('amina');
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  openScreen('ReVerifyDocument', {electionId: 'e1', reAuthToken: 'token'});
  await expect.poll(isPictureWhole).toBe(true);
});

test('on a small phone, a member who must take the photo herself sees her card in the camera’s picture', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(360, 640);
  const server = practice();
  await server.signInAs('amina');
  server.world.cardPhotoFinding = 'other';
  restoreCamera = replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!));
  const timeouts = vi.spyOn(globalThis, 'setTimeout');
  openScreen('ReVerifyDocument', {electionId: 'e1', reAuthToken: 'token'});
  await screen.findByText(/^Hologram/i);
  const [offerPhotoByHand] = timeouts.mock.calls.find(([, ms]) => ms === 20_000)!;
  act(() => (offerPhotoByHand as () => void)());
  await screen.findByRole('button', {name: 'Take the photo'});
  await expect.poll(isPictureWhole).toBe(true);
});

const frame = {
  document_detected: true,
  edges_visible: true,
  text_readable: true,
  glare_detected: false,
  moire_detected: false,
  hologram_detected: false,
  security_score: 0.4,
  feedback: '',
};
test.each([
  [{}, 3],
  [{edges_visible: false, security_score: 0.5}, 5],
  [{glare_detected: true, security_score: 0.3}, 7],
  [{edges_visible: false}, 7],
  [{security_score: 0.2}, null],
  [{document_detected: false}, null],
])('with frames like %j, the camera takes the photo after this many: %s', (facts, needed) =>
  expect(framesNeeded({...frame, ...facts})).toBe(needed),
);
