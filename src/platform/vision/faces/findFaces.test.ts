import {expect, test, vi} from 'vitest';
import type {Snapshot} from '../pictures';
import {FaceTracker} from './FaceTracker';
import {findFaces} from './findFaces';

test('if the engine doesn’t load, the camera’s frame is released: otherwise the preview would freeze', async () => {
  vi.spyOn(FaceTracker, 'load').mockRejectedValue(new TypeError('no connection'));
  const canvas = new OffscreenCanvas(64, 48);
  canvas.getContext('2d');
  const frame = new VideoFrame(canvas, {timestamp: 0});
  const part = {x: 0, y: 0, width: 64, height: 48};
  const snapshot: Snapshot = {frame, part, isMirrored: true, width: 64, height: 48};
  await expect(findFaces(snapshot, 480)).rejects.toThrow('no connection');
  // A released frame has no format any more.
  expect(frame.format).toBeNull();
});
