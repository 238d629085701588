import {screen} from '@testing-library/react';
import {expect, onTestFinished, test} from 'vitest';
import {page} from 'vitest/browser';
import {cameraShowing} from '../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../practice/specimens/replaceCamera';
import {practice} from '../../server/testing';
import {openScreen} from '../app/testing';

test('in landscape, the instructions are shown beside the face', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(692, 280);
  await practice().signInAs('brian');
  onTestFinished(replaceCamera(() => cameraShowing(CARD_PHOTOS['front-easy-004']!)));
  openScreen('Liveness');
  const task = await screen.findByRole('heading', {name: 'A few head moves, then three words'});
  await expect.poll(() => task.getBoundingClientRect().bottom).toBeLessThan(280);
});
