import {beforeAll, beforeEach, expect, test, vi} from 'vitest';
import {between} from '../../practice/specimens/draw/random.mjs';
import type {Lenses} from '../../practice/specimens/head/glasses';
import {type Person, SpecimenHead} from '../../practice/specimens/head/SpecimenHead';
import {withoutColours} from '../platform/vision/codeLines/GreyPicture';
import {FaceTracker} from '../platform/vision/faces/FaceTracker';
import type {Challenge} from './engine/challenges';
import {LivenessEngine} from './engine/LivenessEngine';
import {toFaceObservation} from './onPhone/usePreviewFrames';

/** These tests show drawn people to the real face detection. The clock is simulated: a slow machine changes nothing. */
let tracker: FaceTracker;
let clock = 0;
beforeAll(async () => {
  tracker = await FaceTracker.load();
});
beforeEach(() => {
  clock += 10_000; // the tracker searches the whole picture again
  vi.spyOn(performance, 'now').mockImplementation(() => clock);
});

interface Run {
  person?: Person;
  glasses?: Lenses;
  /** How bright the picture is, as a share of daylight's. */
  light?: number;
  /** How much of a bright window's light lies over the whole picture. */
  haze?: number;
  /** By how much the camera's noise changes a pixel at most, where white is 255. */
  noise?: number;
  /** Time between two frames: 118 on a good phone, several times that on a slow one. */
  periodMs?: number;
  /** Returns the move that the person makes when she is asked for one; by default, she makes the one asked for. */
  reactTo?: (asked: Challenge, msSinceAsked: number) => Challenge | null;
  /** Called before each frame, for anything else that happens. */
  meanwhile?: (head: SpecimenHead, t: number) => void;
  longestMs?: number;
}

const SIDE = 480;
const REACTION_MS = 350;
const SHUT_MS = 500;
const DEGREES_PER_MS = 0.07;

// In the camera's picture, a person's left is on the right; the preview mirrors it.
const POSES: Record<Challenge, [yaw: number, pitch: number]> = {
  LEFT: [30, 0],
  RIGHT: [-30, 0],
  UP: [0, 20],
  DOWN: [0, -20],
  BLINK: [0, 0],
};

/** Returns the picture as the preview shows it. */
function mirrored(canvas: HTMLCanvasElement, {light = 1, haze = 0, noise = 0}: Run): OffscreenCanvas {
  const picture = new OffscreenCanvas(SIDE, SIDE);
  const context = picture.getContext('2d', {willReadFrequently: true})!;
  context.scale(-1, 1);
  context.filter = `brightness(${light})`;
  context.drawImage(canvas, -SIDE, 0);
  context.filter = 'none';
  context.fillStyle = `rgb(255 255 255 / ${haze})`;
  context.fillRect(-SIDE, 0, SIDE, SIDE);
  if (noise) {
    const photo = context.getImageData(0, 0, SIDE, SIDE);
    photo.data.forEach((shade, i) => {
      const isOpacity = i % 4 === 3;
      if (!isOpacity) photo.data[i] = shade + between(-noise, noise);
    });
    context.putImageData(photo, 0, 0);
  }
  return picture;
}

async function run(challenges: Challenge[], options: Run = {}) {
  const {
    person = 'amani',
    glasses,
    periodMs = 118,
    reactTo = asked => asked,
    meanwhile,
    longestMs = 30_000,
  } = options;
  const head = await SpecimenHead.open(person, SIDE, SIDE);
  if (glasses) head.glasses(glasses);
  const engine = new LivenessEngine({challenges});
  engine.start();
  const pose = [0, 0];
  let asked: Challenge | null = null;
  let askedAt = 0;
  for (let t = 0; t < longestMs && engine.currentPhase !== 'monitor'; t += periodMs) {
    const {current} = engine.getView();
    if (current !== asked) [asked, askedAt] = [current, t];
    const move = asked && t - askedAt > REACTION_MS ? reactTo(asked, t - askedAt) : null;
    const target = POSES[move ?? 'BLINK'];
    for (const axis of [0, 1]) {
      const remaining = target[axis]! - pose[axis]!;
      pose[axis]! += Math.sign(remaining) * Math.min(Math.abs(remaining), DEGREES_PER_MS * periodMs);
    }
    head.turn(pose[0]!, 0);
    head.tilt(pose[1]!, 0);
    const blinkingMs = t - askedAt - REACTION_MS;
    head.eyes(move === 'BLINK' && blinkingMs % 2000 < SHUT_MS ? 0 : 1);
    meanwhile?.(head, t);
    clock += periodMs;
    const faces = tracker.detect(withoutColours(mirrored(head.draw(), options)), SIDE).map(toFaceObservation);
    const events = engine.push({t, imageWidth: SIDE, imageHeight: SIDE, faces});
    if (events.some(({type}) => type === 'baselineDone')) engine.setRecordingOrigin(t);
  }
  head.close();
  return {passes: engine.currentPhase === 'monitor', ...engine.getLog()};
}

const orders = (
  import.meta.env.VITE_ALL_ORDERS
    ? permutations(['LEFT', 'RIGHT', 'UP', 'BLINK'])
    : [
        ['LEFT', 'RIGHT', 'UP', 'BLINK'],
        ['BLINK', 'DOWN', 'RIGHT', 'LEFT'],
      ]
) as Challenge[][];

function permutations<Item>(items: Item[]): Item[][] {
  if (items.length < 2) return [items];
  return items.flatMap((item, i) => permutations(items.toSpliced(i, 1)).map(rest => [item, ...rest]));
}

test.each(orders.map((order, i) => [order, i % 2 ? 118 : 300] as const))(
  'a member who does as asked passes: %j, with a frame every %d ms',
  async (order, periodMs) => {
    expect(await run(order, {periodMs})).toMatchObject({passes: true, restarts: []});
  },
  60_000,
);

test.each<[Person, Lenses]>([
  ['baraka', 'clear'],
  ['wanja', 'dark'],
])(
  '%s passes with %s glasses',
  async (person, glasses) => {
    expect(await run(['LEFT', 'BLINK', 'DOWN'], {person, glasses, periodMs: 250})).toMatchObject({
      passes: true,
    });
  },
  60_000,
);

test.each<[string, Run]>([
  ['by the light of a lamp beside it', {light: 0.25, meanwhile: head => head.light('side')}],
  ['in a dark room, with a noisy camera', {light: 0.2, noise: 30}],
  ['before a bright window', {light: 0.15, haze: 0.15}],
])(
  'the blink of a dark face counts %s',
  async (_, options) => {
    expect(await run(['BLINK'], {...options, person: 'baraka', longestMs: 5000})).toMatchObject({
      passes: true,
    });
  },
  60_000,
);

test('a member who first turns the wrong way can still pass', async () => {
  const reactTo = (asked: Challenge, msSinceAsked: number) =>
    asked === 'LEFT' && msSinceAsked < 2500 ? 'RIGHT' : asked;
  const {passes, events} = await run(['LEFT', 'BLINK'], {reactTo, periodMs: 250});
  expect(passes).toBe(true);
  expect(events[0]!.peakYaw).toBeLessThan(-20);
}, 60_000);

test.each<[string, Run]>([
  ['a still face, as on a photo', {reactTo: () => null}],
  ['a head that always turns to the same side', {reactTo: asked => (asked === 'RIGHT' ? 'LEFT' : asked)}],
  ['a head that leaves the picture', {meanwhile: (head, t) => void (t > 1500 && head.leave(0))}],
])(
  '%s doesn’t pass',
  async (_, options) => {
    expect((await run(['LEFT', 'RIGHT', 'BLINK'], {...options, periodMs: 250, longestMs: 8000})).passes).toBe(
      false,
    );
  },
  60_000,
);

test('a second person beside the first restarts the check', async () => {
  const meanwhile = (head: SpecimenHead, t: number) => void (t === 1180 && head.company('baraka'));
  const {passes, restarts} = await run(['LEFT', 'RIGHT', 'BLINK'], {meanwhile, longestMs: 4000});
  expect({passes, reason: restarts[0]?.reason}).toEqual({passes: false, reason: 'multipleFaces'});
});
