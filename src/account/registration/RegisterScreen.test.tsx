import {screen} from '@testing-library/react';
import {expect, onTestFinished, test} from 'vitest';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';

test('the camera waits for the back of the card while the member is asked whether she wants to leave', async () => {
  practice();
  onTestFinished(replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!)));
  openScreen('Register');
  await press('radio', /^Mbuyu Alliance/);
  await press('button', 'Continue');
  await says('Front of your card');
  // This button is just below the camera’s picture, where a thumb touches it while the other hand turns the card.
  const signIn = screen.getByRole('button', {name: 'Already have an account? Sign in'});
  const countdown = await says(/^SCANNING THE BACK IN/);
  signIn.click();
  await says('Leave without an account?');
  const {textContent: before} = countdown;
  await new Promise(resolve => setTimeout(resolve, 2200));
  expect(countdown.textContent).toBe(before);
  await press('button', 'Stay');
  await expect.poll(() => countdown.textContent).not.toBe(before);
});
