import {expect, test} from 'vitest';
import {
  addPhoto,
  type CaptureState,
  countDown,
  NO_PHOTOS,
  removePhotos,
  showSide,
  stopCountdown,
  turnToBack,
} from './cardSides';

type Step = (state: CaptureState) => CaptureState;
const front: Step = state => addPhoto(state, 'front', 'front.jpg');
const back: Step = state => addPhoto(state, 'back', 'back.jpg');
const second = countDown;
const tapBack: Step = state => showSide(state, 'back');
const retakeFront: Step = state => removePhotos(state, ['front']);
const retakeBack: Step = state => removePhotos(state, ['back']);

test.each<[string, Step[], CaptureState['side'], number]>([
  ['the back can’t be shown before there is any photo', [tapBack], 'front', 0],
  ['after the front, the member has 5 seconds to turn her card over', [front], 'front', 5],
  ['after these 5 seconds, the back is next', [front, second, second, second, second, second], 'back', 0],
  ['a stopped countdown stays stopped', [front, second, stopCountdown, second], 'front', 0],
  ['a retake ends the countdown', [front, second, retakeFront], 'front', 0],
  [
    'a retaken front needs no countdown if there is a back',
    [front, turnToBack, back, retakeFront, front],
    'front',
    0,
  ],
  [
    'once all photos are removed, the front is next',
    [front, turnToBack, back, retakeFront, retakeBack],
    'front',
    0,
  ],
])('%s', (_, steps, side, secondsToTurn) => {
  const state = steps.reduce((before, step) => step(before), NO_PHOTOS);
  expect(state).toMatchObject({side, secondsToTurn});
});
