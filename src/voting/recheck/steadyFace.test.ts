import {expect, test} from 'vitest';
import type {FaceDetection} from '../../core/camera/visionBridge';
import {type FaceHint, faceHint} from './faceHint';
import {afterPhoneCheck, afterServerCheck, NO_FRAMES} from './steadyFace';

const face = {x: 0, y: 0, width: 200, height: 200, yaw: 0, pitch: 0, roll: 0, trackingId: 1};
const straight = {...face, leftEyeOpen: 1, rightEyeOpen: 1};
const seen = (...faces: object[]) => ({faces, imageWidth: 480, imageHeight: 640, ms: 1}) as FaceDetection;

test.each([
  ['none', seen()],
  ['ok', seen(straight)],
  ['ok', seen(straight, {...straight, width: 100, height: 100})],
  ['many', seen(straight, {...straight, width: 150, height: 150})],
  ['far', seen({...straight, width: 120})],
  // On a tablet in landscape, this face fills the oval.
  ['ok', {...seen({...straight, width: 80}), imageHeight: 187}],
  ['turn', seen({...straight, yaw: -21})],
  ['turn', seen({...straight, pitch: 25})],
  ['eyes', seen({...straight, leftEyeOpen: 0.1, rightEyeOpen: 0.2})],
  ['ok', seen({...straight, leftEyeOpen: 0.1})],
  ['ok', seen({...face, leftEyeOpen: 0.1})],
] as const)('the camera gives the hint "%s" for %j', (hint, detection) =>
  expect(faceHint(detection)).toBe(hint),
);

const afterFrames = (hints: FaceHint[]) => {
  let step = {counts: NO_FRAMES} as ReturnType<typeof afterPhoneCheck>;
  for (const hint of hints) step = afterPhoneCheck(step.counts, hint);
  return step;
};

test('the third good frame in a row starts the photo, and a blink doesn’t cancel it', () => {
  expect(afterFrames(['ok', 'ok']).captureInMs).toBeUndefined();
  expect(afterFrames(['ok', 'ok', 'ok']).captureInMs).toBe(700);
  expect(afterFrames(['ok', 'ok', 'far', 'ok', 'ok']).captureInMs).toBeUndefined();
  expect(afterFrames(['ok', 'ok', 'ok', 'eyes']).cancelsPhoto).toBe(false);
  expect(afterFrames(['ok', 'ok', 'ok', 'turn']).cancelsPhoto).toBe(true);
});

test('if the phone finds no face, the server looks for it, and a single miss doesn’t restart the count', () => {
  expect(afterFrames(Array(24).fill('none')).counts.isByServer).toBe(false);
  const {counts} = afterFrames(Array(25).fill('none'));
  expect(counts.isByServer).toBe(true);
  let step = {counts} as ReturnType<typeof afterServerCheck>;
  for (const hasFace of [true, true, false, true, true]) step = afterServerCheck(step.counts, hasFace);
  expect(step.captureInMs).toBeUndefined();
  expect(afterServerCheck(step.counts, true).captureInMs).toBe(2000);
});
