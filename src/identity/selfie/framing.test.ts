import {describe, expect, test} from 'vitest';
import {classifyFrame, type FaceBox, SteadyFraming} from './framing';

const box = (width: number, x = 100): FaceBox => ({x, y: 100, width, height: width});
const frame = (faces: FaceBox[], t = 0) => ({t, imageWidth: 1000, imageHeight: 1000, faces});

test.each<[string, FaceBox[], string, boolean, number]>([
  ['an empty picture has no face', [], 'no-face', false, 0],
  ['a face without a size doesn’t count', [box(0)], 'no-face', false, 0],
  ['a small face is too far away', [box(119)], 'too-far', false, 1],
  ['a larger face is near enough', [box(120)], 'face-only', false, 1],
  ['a large second face is another person', [box(200), box(120, 600)], 'extra-face', false, 2],
  ['a small second face is the portrait on a card', [box(118, 600), box(200)], 'ready', true, 2],
  [
    'of several small faces, the largest is the portrait on the card',
    [box(20, 900), box(200), box(40, 600)],
    'ready',
    true,
    3,
  ],
])('%s', (_, faces, state, hasCard, count) => {
  const seen = classifyFrame(frame(faces));
  expect([seen.state, seen.card !== null, seen.faces]).toEqual([state, hasCard, count]);
  if (count === 3) expect(seen.card?.width).toBe(40);
});

describe('with face and card in view, the photo', () => {
  const both = (move = 0, cardWidth = 40) => [box(200, 100 + move), box(cardWidth, 600)];
  /** Returns for each frame whether the photo is due. */
  const watch = (frames: [t: number, faces: FaceBox[]][]) => {
    const steady = new SteadyFraming();
    return frames.map(([t, faces]) => steady.push(frame(faces, t)).ready);
  };

  test.each<[string, [number, FaceBox[]][], boolean]>([
    [
      'is due once both are still for 600 ms',
      [
        [0, both()],
        [200, both(20)],
        [400, both(40)],
        [600, both(60)],
      ],
      true,
    ],
    [
      'isn’t due before that',
      [
        [0, both()],
        [200, both()],
        [599, both()],
      ],
      false,
    ],
    [
      'isn’t due if the face jumps',
      [
        [0, both()],
        [300, both(51)],
        [600, both(51)],
      ],
      false,
    ],
    [
      'isn’t due if the card comes nearer',
      [
        [0, both()],
        [300, both(0, 52)],
        [600, both(0, 52)],
      ],
      false,
    ],
    [
      'is due even if the phone missed the card for a moment',
      [
        [0, both()],
        [300, [box(200)]],
        [600, both()],
      ],
      true,
    ],
    [
      'isn’t due if the card was away for longer',
      [
        [0, both()],
        [360, [box(200)]],
        [600, both()],
      ],
      false,
    ],
    [
      'isn’t due if there was no frame for almost a second',
      [
        [0, both()],
        [901, both()],
      ],
      false,
    ],
  ])('%s', (_, frames, isDue) => {
    expect(watch(frames).at(-1)).toBe(isDue);
  });
});
