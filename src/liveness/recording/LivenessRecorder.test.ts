import {expect, test} from 'vitest';
import {CameraError, type CameraHandle} from '../../platform/camera';
import {LivenessRecorder} from './LivenessRecorder';

test('a call that is over isn’t blamed for a camera that isn’t back yet', async () => {
  const inUse = () =>
    Promise.reject(new CameraError('microphone/busy', 'Something else uses the microphone.'));
  let camera: Partial<CameraHandle> | null = {startRecording: inUse};
  const recorder = new LivenessRecorder(() => camera as CameraHandle | null);
  expect(await recorder.start()).toBe(false);
  expect(recorder.lastError).toBe('microphone/busy');
  camera = null;
  expect(await recorder.start()).toBe(false);
  expect(recorder.lastError).toBeNull();
});
