import {expect, test} from 'vitest';
import {CameraError, type CameraHandle} from '../../platform/camera';
import {LivenessRecorder} from './LivenessRecorder';

test('a missing camera isn’t reported as the busy microphone of an earlier try', async () => {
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
