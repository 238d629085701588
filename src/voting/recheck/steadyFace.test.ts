import {expect, test} from 'vitest';
import type {FaceDetection} from '../../core/camera/visionBridge';
import {type FaceHint, faceHint} from './faceHint';
import {afterPhoneLook, afterServerLook, NO_LOOKS} from './steadyFace';

const face = {x: 0, y: 0, width: 200, height: 200, yaw: 0, pitch: 0, roll: 0, trackingId: 1};
const straight = {...face, leftEyeOpen: 1, rightEyeOpen: 1};
const seen = (...faces: object[]) => ({faces, imageWidth: 480, imageHeight: 640, ms: 1}) as FaceDetection;

test.each([
  ['none', seen()],
  ['ok', seen(straight)],
  ['ok', seen(straight, {...straight, width: 100, height: 100})],
  ['many', seen(straight, {...straight, width: 150, height: 150})],
  ['far', seen({...straight, width: 120})],
  ['turn', seen({...straight, yaw: -21})],
  ['turn', seen({...straight, pitch: 25})],
  ['eyes', seen({...straight, leftEyeOpen: 0.1, rightEyeOpen: 0.2})],
  ['ok', seen({...straight, leftEyeOpen: 0.1})],
  ['ok', seen({...face, leftEyeOpen: 0.1})],
] as const)('the camera hints "%s" at %j', (hint, detection) => expect(faceHint(detection)).toBe(hint));

const looking = (hints: FaceHint[]) => {
  let step = {looks: NO_LOOKS} as ReturnType<typeof afterPhoneLook>;
  for (const hint of hints) step = afterPhoneLook(step.looks, hint);
  return step;
};

test('the third good look in a row takes the photo, and a blink doesn’t cancel it', () => {
  expect(looking(['ok', 'ok']).captureIn).toBeUndefined();
  expect(looking(['ok', 'ok', 'ok']).captureIn).toBe(700);
  expect(looking(['ok', 'ok', 'far', 'ok', 'ok']).captureIn).toBeUndefined();
  expect(looking(['ok', 'ok', 'ok', 'eyes']).callsOff).toBe(false);
  expect(looking(['ok', 'ok', 'ok', 'turn']).callsOff).toBe(true);
});

test('if the phone finds no face, the server looks for it, and a single miss doesn’t restart the count', () => {
  expect(looking(Array(24).fill('none')).looks.byServer).toBe(false);
  const {looks} = looking(Array(25).fill('none'));
  expect(looks.byServer).toBe(true);
  let step = {looks} as ReturnType<typeof afterServerLook>;
  for (const faceSeen of [true, true, false, true, true]) step = afterServerLook(step.looks, faceSeen);
  expect(step.captureIn).toBeUndefined();
  expect(afterServerLook(step.looks, true).captureIn).toBe(2000);
});
