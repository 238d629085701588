import {expect, test} from 'vitest';
import {type Challenge, generateChallenges, sanitizeChallenges} from './challenges';
import {LivenessEngine} from './LivenessEngine';
import type {EngineEvent, FaceObservation} from './records';

type Seen = Partial<FaceObservation> & {eyes?: number | null};

/** A face that looks straight ahead in a picture of 480 pixels, unless told otherwise. */
function face({eyes = 1, ...seen}: Seen = {}): FaceObservation {
  const middle = {x: 160, y: 160, width: 160, height: 160, yaw: 0, pitch: 0, roll: 0, trackingId: 1};
  return {...middle, leftEyeOpen: eyes, rightEyeOpen: eyes, ...seen};
}

/**
 * Creates an engine with helpers that give it frames, 100 ms apart unless told otherwise: `see` a frame with any faces,
 * `show` some frames with one face.
 */
function run(
  challenges: Challenge[],
  options: {deadline?: number; yawSign?: 1 | -1; records?: boolean} = {},
) {
  const {deadline, yawSign} = options;
  const engine = new LivenessEngine({challenges, deadline, yawSign});
  let t = 0;
  const allEvents: EngineEvent[] = [];
  const see = (faces: FaceObservation[] | null, after = 100) => {
    t += after;
    const events = engine.push({t, imageWidth: 480, imageHeight: 480, faces});
    allEvents.push(...events);
    if (options.records !== false && events.some(({type}) => type === 'baselineDone'))
      engine.setRecordingOrigin(t);
    return engine.getView();
  };
  const show = (seen: Seen, frames = 1) => {
    for (let i = 1; i < frames; i++) see([face(seen)]);
    return see([face(seen)]);
  };
  const begin = (seen: Seen = {}) => {
    engine.start();
    return show(seen, 5);
  };
  const types = () => allEvents.map(({type}) => type);
  return {engine, see, show, begin, types, now: () => t};
}

const MOVES: Record<Challenge, Seen[]> = {
  LEFT: [{yaw: -25}],
  RIGHT: [{yaw: 25}],
  UP: [{pitch: 18}],
  DOWN: [{pitch: -18}],
  BLINK: [{}, {eyes: 0.1}, {}],
};

test.each([
  [['LEFT', 'RIGHT', 'UP', 'BLINK']],
  [['BLINK', 'DOWN', 'RIGHT', 'LEFT']],
  [['UP', 'DOWN', 'BLINK', 'LEFT', 'BLINK', 'LEFT']],
] as Challenge[][][])('%j passes when every move is made and held, and the log lists each', challenges => {
  const {engine, begin, show, types} = run(challenges);
  begin();
  for (const challenge of challenges) {
    for (const move of MOVES[challenge]) show(move, 3);
    show({});
  }
  expect(engine.getView()).toMatchObject({phase: 'monitor', status: 'monitoring'});
  expect(types().at(-1)).toBe('complete');
  expect(engine.getLog().events.map(({challenge}) => challenge)).toEqual(challenges);
});

// Columns: the name, the move, what is seen (each for three frames), the status after that, whether the move passed.
test.each([
  ['a head held straight', 'LEFT', [{}], 'turn', false],
  ['a turn just short of its threshold', 'LEFT', [{yaw: -21.9}], 'turning', false],
  ['a tilt the wrong way', 'UP', [{pitch: -18}], 'otherWay', false],
  ['a turn with the chin up', 'RIGHT', [{yaw: 30, pitch: 26}], 'levelHead', false],
  ['a tilt with a turned head', 'DOWN', [{yaw: 21, pitch: -18}], 'faceScreen', false],
  ['a blink with a turned head', 'BLINK', [{}, {yaw: 21, eyes: 0.1}], 'faceScreen', false],
  ['a blink with one eye', 'BLINK', [{}, {leftEyeOpen: 0.1}], 'closeEyes', false],
  ['eyes that stay shut', 'BLINK', [{eyes: 0.1}], 'nowOpen', false],
  ['one eye that opens again', 'BLINK', [{eyes: 0.1}, {leftEyeOpen: 0.1}], 'nowOpen', false],
  ['eyes that the phone can’t make out', 'BLINK', [{eyes: null}], 'eyesUnclear', false],
  ['a turn held', 'RIGHT', [{yaw: 22}], 'turn', true],
  ['a held turn that comes back a little', 'LEFT', [{yaw: -22}, {yaw: -18.7}], 'turn', true],
] as [string, Challenge, Seen[], string, boolean][])(
  'the status after %s, and whether the move has passed',
  (_, challenge, seen, status, passes) => {
    const next = challenge === 'LEFT' || challenge === 'RIGHT' ? 'UP' : 'LEFT';
    const {engine, begin, show} = run([challenge, next]);
    begin();
    show({}); // a blink needs the eyes open first
    for (const step of seen) show(step, 3);
    expect(engine.getView()).toMatchObject({status, passed: [passes, false]});
  },
);

test('a turn must reach the threshold and be held for 200 ms, in which it may come back a little', () => {
  const {engine, begin, see} = run(['LEFT', 'RIGHT']);
  const turned = (yaw: number, after: number) => see([face({yaw})], after);
  begin();
  expect(turned(-22, 100).status).toBe('holdIt');
  expect(turned(-18.6, 100).holding).toBe(false);
  turned(-22, 50);
  expect(turned(-22, 199).passed[0]).toBe(false);
  expect(turned(-22, 1).passed[0]).toBe(true);
  expect(engine.getLog().events[0]).toMatchObject({startedMs: 0, peakYaw: -22, peakPitch: 0});
});

test('no move counts before the recording runs', () => {
  const {engine, begin, show, now} = run(['LEFT', 'BLINK'], {records: false});
  begin();
  expect(show({yaw: -30}, 9)).toMatchObject({status: 'startingRecording', passed: [false, false]});
  engine.setRecordingOrigin(now());
  expect(show({yaw: -30}, 3).passed[0]).toBe(true);
});

test('a head that is turned already must come back to the middle first', () => {
  const {begin, show} = run(['LEFT', 'UP', 'BLINK']);
  begin();
  show({yaw: -25, pitch: 10}, 3);
  expect(show({pitch: 18}, 4)).toMatchObject({status: 'backToMiddle', passed: [true, false, false]});
  show({pitch: 7.5});
  expect(show({pitch: 18}, 3).passed[1]).toBe(true);
});

test('a wrong turn stays wrong however long it is held, and the right one passes at once', () => {
  const {engine, begin, show} = run(['LEFT', 'RIGHT']);
  begin();
  expect(show({yaw: 30}, 50)).toMatchObject({status: 'otherWay', passed: [false, false]});
  expect(show({yaw: -30}, 3).passed[0]).toBe(true);
  expect(engine.getLog().events).toMatchObject([{challenge: 'LEFT', peakYaw: -30}]);
});

test('in a picture that isn’t mirrored, the member’s left is on the other side', () => {
  const {begin, show} = run(['LEFT', 'RIGHT'], {yawSign: -1});
  begin();
  expect(show({yaw: -30}, 3).status).toBe('otherWay');
  expect(show({yaw: 30}, 3).passed[0]).toBe(true);
});

test('a move that the member can’t make is skipped, and is missing in the log', () => {
  const {engine, begin, show, types} = run(['BLINK', 'LEFT', 'RIGHT']);
  begin({eyes: 0});
  expect(show({eyes: 0}, 20)).toMatchObject({status: 'openEyes', index: 0});
  expect(engine.skipStep()).toMatchObject([{type: 'challengeStarted', index: 1, challenge: 'LEFT'}]);
  show({eyes: 0, yaw: -25}, 3);
  expect(engine.skipStep()).toMatchObject([{type: 'complete'}]);
  expect(engine.getView()).toMatchObject({phase: 'monitor', passed: [false, true, false]});
  expect(engine.getLog().events.map(({challenge}) => challenge)).toEqual(['LEFT']);
  expect(types()).not.toContain('restart');
});

test('a member who can’t look straight or keep still skips that; her moves are measured from her usual pose', () => {
  const {engine, show} = run(['LEFT']);
  engine.start();
  const tremble = () => [26, 38, 30, 35, 28].map(yaw => show({yaw})).at(-1)!;
  expect(tremble()).toMatchObject({phase: 'baseline', status: 'lookStraight'});
  engine.skipStep();
  expect(tremble().phase).toBe('challenge');
  expect(show({yaw: 5}, 3).passed[0]).toBe(true);
});

test('a blink seen in only one frame counts only on a slow phone, and if the eyes are deeply closed', () => {
  const {begin, show, see} = run(['BLINK', 'LEFT']);
  begin();
  show({});
  show({eyes: 0.2});
  expect(show({}).status).toBe('keepClosed');
  expect(see([face({eyes: 0.2})], 180).fill).toBe(0.35);
  show({});
  see([face({eyes: 0.05})], 180);
  expect(show({}, 3).passed[0]).toBe(true);
});

test.each([
  ['wide eyes', [0.9, 0.9, 0.9, 0.9, 0.9], 0.9, 0.6, 0.25],
  ['narrow eyes', [0.4, 0.5, 0.6, 0.7, null], 0.55, 0.47, 0.22],
  ['eyes seen only twice', [0.4, 0.4, null, null, null], null, 0.6, 0.25],
])('the blink thresholds for %s', (_, eyes, eyeOpen, blinkOpen, blinkClosed) => {
  const {engine, show} = run(['BLINK']);
  engine.start();
  for (const level of eyes) show({eyes: level});
  const {baseline, thresholds} = engine.getLog();
  expect({...baseline, ...thresholds}).toMatchObject({eyeOpen, blinkOpen, blinkClosed});
});

test('the baseline is set once the head is still, and measured again if another face comes', () => {
  const {engine, show} = run(['LEFT']);
  engine.start();
  for (const yaw of [0, 2, 4, 6, 9]) show({yaw});
  expect(engine.currentPhase).toBe('baseline');
  show({yaw: 5});
  expect(engine.getLog().baseline?.yaw).toBe(5);

  const other = run(['LEFT']);
  other.engine.start();
  other.show({}, 4);
  other.show({trackingId: 2}, 4);
  expect(other.engine.currentPhase).toBe('baseline');
  expect(other.show({yaw: 20.1}).status).toBe('lookStraight');
});

// Columns: the name, what is seen after a first passed move (ms since the last frame, faces), why the check restarts.
const otherFace = {x: 20, trackingId: 2};
test.each([
  [
    'no face for 1500 ms changes nothing',
    [
      [100, []],
      [1500, []],
    ],
    null,
  ],
  [
    'no face for longer restarts the check',
    [
      [100, []],
      [1501, []],
    ],
    'faceLost',
  ],
  ['a new tracking id at the same place changes nothing', [[600, [{trackingId: 2}]]], null],
  [
    'a new tracking id after too long a gap restarts the check',
    [[701, [{trackingId: 2}]]],
    'trackingChanged',
  ],
  ['another face elsewhere restarts the check', [[100, [otherFace]]], 'trackingChanged'],
  [
    'a face that suddenly comes much nearer restarts the check',
    [[100, [{trackingId: 2, x: 100, y: 100, width: 280, height: 280}]]],
    'trackingChanged',
  ],
  [
    'a face without a tracking id that comes back elsewhere restarts the check',
    [
      [100, []],
      [100, [{x: 20, trackingId: null}]],
    ],
    'trackingChanged',
  ],
  [
    'somebody far behind changes nothing',
    [
      [100, [{}, {...otherFace, width: 80}]],
      [1600, [{}, {...otherFace, width: 80}]],
      [1600, [{}, {...otherFace, width: 80}]],
    ],
    null,
  ],
  [
    'a second person for 1500 ms changes nothing',
    [
      [100, [{}, otherFace]],
      [100, [{}, otherFace]],
      [1500, [{}, otherFace]],
    ],
    null,
  ],
  [
    'a second person for longer restarts the check',
    [
      [100, [{}, otherFace]],
      [100, [{}, otherFace]],
      [1501, [{}, otherFace]],
    ],
    'multipleFaces',
  ],
] as [string, [number, Seen[]][], string | null][])('%s', (_, frames, reason) => {
  const {engine, begin, show, see} = run(['LEFT', 'RIGHT']);
  begin();
  show({yaw: -25}, 3);
  for (const [after, faces] of frames) see(faces.map(face), after);
  const {restarts, events} = engine.getLog();
  expect(restarts.map(restart => restart.reason)).toEqual(reason ? [reason] : []);
  expect(events).toHaveLength(reason ? 0 : 1);
  expect(engine.currentPhase).toBe(reason ? 'baseline' : 'challenge');
});

test('a member who leaves the picture during the words starts again with a new recording', () => {
  const {engine, begin, show, see} = run(['LEFT', 'RIGHT'], {records: false});
  begin();
  engine.setRecordingOrigin(0);
  show({yaw: -25}, 3);
  show({yaw: 25}, 3);
  expect(engine.currentPhase).toBe('monitor');
  see([]);
  expect(see([], 1600)).toMatchObject({phase: 'baseline', recordingLive: false, passed: [false, false]});
});

test('a check expires after its deadline, but only once it has started', () => {
  const {engine, see} = run(['LEFT'], {deadline: 300});
  see([face()], 400);
  engine.start();
  expect(see([face()]).status).toBe('expired');
  expect(see([face()]).phase).toBe('expired');
  const other = run(['LEFT'], {deadline: 100});
  other.engine.start();
  expect(other.show({}).phase).toBe('baseline');
});

test('a long check keeps fewer samples, evenly spread', () => {
  const {engine, begin, show} = run(['LEFT']);
  begin();
  show({}, 399);
  expect(engine.getLog()).toMatchObject({samplesStride: 1, samples: {length: 399}});
  show({});
  expect(engine.getLog()).toMatchObject({samplesStride: 2, samples: {length: 200}});
  show({}, 2);
  expect(engine.getLog().samples).toHaveLength(201);
});

test('the phone picks moves at random, and refuses a server’s list that the engine can’t run', () => {
  expect(generateChallenges(() => 0)).toEqual(['RIGHT', 'UP', 'BLINK', 'LEFT']);
  expect(generateChallenges(() => 0.99)).toEqual(['LEFT', 'RIGHT', 'DOWN', 'BLINK']);
  expect(sanitizeChallenges([' left', 'up'])).toEqual(['LEFT', 'UP']);
  const refused = [
    ['LEFT'],
    Array(9).fill('UP'),
    ['LEFT', 'LEFT', 'UP'],
    ['LEFT', 'NOD'],
    ['LEFT', 5],
    'LEFT',
  ];
  for (const list of refused) expect(sanitizeChallenges(list)).toBeNull();
});
