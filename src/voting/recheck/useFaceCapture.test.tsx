import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, beforeEach, expect, test, vi} from 'vitest';
import type {CameraHandle} from '../../platform/camera';
import {faceEngine} from '../../platform/vision/faceEngine';
import {type DetectedFace, QMVisionModule} from '../../platform/vision/QMVisionModule';
import {useFaceCapture} from './useFaceCapture';

beforeEach(() => {
  vi.spyOn(faceEngine, 'get').mockReturnValue({status: 'ready', bytesLeft: 0});
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout', 'Date']});
});
afterEach(cleanup);

const straight = {x: 0, y: 0, width: 200, height: 200, yaw: 0, pitch: 0, roll: 0, trackingId: 1};
const open = {leftEyeOpen: 1, rightEyeOpen: 1};

const cameraWith = (takeSnapshot: () => Promise<unknown>) => ({
  current: {takeSnapshot} as Partial<CameraHandle> as CameraHandle,
});
const pass = async (ms: number) => {
  for (let elapsed = 0; elapsed < ms; elapsed += 100) await act(() => vi.advanceTimersByTimeAsync(100));
};

test.each<[string, Partial<DetectedFace>[]]>([
  ['can’t open her eyes', [{...straight, leftEyeOpen: 0, rightEyeOpen: 0}]],
  ['can’t hold her head straight', [{...straight, ...open, yaw: 40}]],
  ['has a face that the phone never finds', []],
])(
  'a member who %s may take the photo by hand after 20 seconds, until the camera closes',
  async (_, faces) => {
    const showFaces = (seen: Partial<DetectedFace>[]) =>
      vi
        .spyOn(QMVisionModule, 'detectFaces')
        .mockResolvedValue({faces: seen as DetectedFace[], imageWidth: 480, imageHeight: 640, ms: 1});
    const cameraRef = cameraWith(async () => ({path: 'file:///look.jpg', width: 480, height: 640}));
    const onSteady = vi.fn();
    showFaces(faces);
    const {result, rerender} = renderHook(active => useFaceCapture({cameraRef, active, onSteady}), {
      initialProps: true,
    });
    await pass(15_000);
    // She reads the help.
    rerender(false);
    await pass(30_000);
    rerender(true);
    await pass(4000);
    expect(result.current.manualPhotoReason).toBeNull();
    await pass(3000);
    expect(result.current.manualPhotoReason).toBe('slow');
    expect(onSteady).not.toHaveBeenCalled();
    showFaces([{...straight, ...open}]);
    await pass(500);
    expect(result.current.manualPhotoReason).toBe('slow');
  },
);

test('a member who may take the photo by hand because the check is down still may after she has read the help', async () => {
  const cameraRef = cameraWith(() => Promise.reject(new Error('No picture')));
  const {result, rerender} = renderHook(
    (isHelpOpen: boolean) => useFaceCapture({cameraRef, active: !isHelpOpen, onSteady: vi.fn()}),
    {initialProps: false},
  );
  await pass(6000);
  expect(result.current.manualPhotoReason).toBe('down');
  rerender(true);
  rerender(false);
  expect(result.current.manualPhotoReason).toBe('down');
});
