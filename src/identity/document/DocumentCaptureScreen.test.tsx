import {screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {cameraBefore} from '../../../practice/specimens/cardCamera';
import {CARD_PHOTOS} from '../../../practice/specimens/cardPhotos';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {practice} from '../../../server/testing';
import {openScreen, press} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {useKYCStore} from '../kycStore';

let bringBack = () => {};
afterEach(() => {
  bringBack();
  useKYCStore.getState().reset();
});

test('the front alone is enough, and goes to the verification in which it was taken', {
  timeout: 60_000,
}, async () => {
  const server = practice();
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  useKYCStore.getState().setSessionId(id);
  bringBack = replaceCamera(() => cameraBefore(CARD_PHOTOS['front-easy-004']!));

  const {route} = openScreen('DocumentCapture');
  // The photo needs several looks at the preview, each of which a busy machine may take its time for.
  (await screen.findByRole('button', {name: 'Ready — scan now'}, {timeout: 40_000})).click();
  await press('button', 'Skip the back and continue to the selfie');
  await expect.poll(route).toMatchObject({name: 'SelfieCapture'});
  await expect
    .poll(() => session.completedSteps.document_capture)
    .toMatchObject({
      data: {frontCaptured: true, backCaptured: false, deviceMrz: {success: false}},
    });
  await expect.poll(() => session.evidence.front).toBeTruthy();
});
