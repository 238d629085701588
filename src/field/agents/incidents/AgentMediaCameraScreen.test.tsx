import {screen, waitFor} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {openScreen, press, pressUntil, says} from '../../../app/testing';
import {watchDoubleTaps} from '../../../platform/doubleTapGuard';
import {stopClickClock} from '../../../ui/testing';
import {agent, fakeCamera, tap} from '../testing';

test('a double tap on "Record" doesn’t end the recording', async () => {
  onTestFinished(watchDoubleTaps());
  fakeCamera();
  await practice().signInAs('amina');
  openScreen('AgentMediaCamera');
  await press('tab', 'Video');
  const shutter = await screen.findByRole('button', {name: 'Record'});
  await waitFor(() => expect(shutter.ariaDisabled).not.toBe('true'));
  stopClickClock();
  tap(shutter);
  await says('Recording 0s');
  tap(shutter);
  await says(/^Recording [2-9]/);
  expect(agent().draftMedia).toEqual([]);
});

test('a video that the agent ends by closing the camera joins her report, also on a phone that starts to record late', async () => {
  fakeCamera();
  const {arrayBuffer} = Blob.prototype;
  vi.spyOn(Blob.prototype, 'arrayBuffer').mockImplementationOnce(async function (this: Blob) {
    await new Promise(resolve => setTimeout(resolve, 1500));
    return arrayBuffer.call(this);
  });
  await practice().signInAs('amina');
  openScreen('AgentHome').navigation.navigate('AgentMediaCamera');
  await press('tab', 'Video');
  await pressUntil('button', 'Record', () => screen.getByText(/^Recording [1-9]/));
  await press('button', 'Close');
  await expect.poll(() => agent().draftMedia).toMatchObject([{kind: 'VIDEO'}]);
});

test('a video is at most 30 seconds long', async () => {
  fakeCamera();
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  await practice().signInAs('amina');
  openScreen('AgentHome').navigation.navigate('AgentMediaCamera');
  await press('tab', 'Video');
  await pressUntil('button', 'Record', () => screen.getByText(/^Recording/));
  await says('Recording 1s');
  vi.advanceTimersByTime(29_000);
  await expect.poll(() => agent().draftMedia).toMatchObject([{kind: 'VIDEO'}]);
});

test('a photo that the phone is still taking when the agent closes the camera joins her report', async () => {
  fakeCamera();
  const cameraStates: string[] = [];
  const {getPhotoCapabilities} = ImageCapture.prototype;
  vi.spyOn(ImageCapture.prototype, 'getPhotoCapabilities').mockImplementation(async function (
    this: ImageCapture,
  ) {
    await new Promise(resolve => setTimeout(resolve, 500));
    cameraStates.push(this.track.readyState);
    return getPhotoCapabilities.call(this);
  });
  await practice().signInAs('amina');
  openScreen('AgentHome').navigation.navigate('AgentMediaCamera');
  const shutter = await screen.findByRole('button', {name: 'Take photo'});
  const close = await screen.findByRole('button', {name: 'Close'});
  await waitFor(() => expect(shutter.ariaDisabled).not.toBe('true'));
  shutter.click();
  close.click();
  await expect.poll(() => agent().draftMedia).toMatchObject([{kind: 'PHOTO'}]);
  expect(cameraStates).toEqual(['live']);
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Close'})).toBeNull());
});
