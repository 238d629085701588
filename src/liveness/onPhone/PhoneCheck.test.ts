import {PermissionsAndroid} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {apiClient} from '../../core/api/apiClient';
import {useKYCStore} from '../../identity';
import {writeFile} from '../../platform/Files';
import {faceEngine} from '../../platform/vision/faceEngine';
import {nowMs} from '../clock';
import type {Challenge} from '../engine/challenges';
import type {FaceObservation} from '../engine/records';
import type {LivenessRecorder} from '../recording/LivenessRecorder';
import {PhoneCheck} from './PhoneCheck';

afterEach(() => {
  useKYCStore.getState().reset();
});

const MOVES: Record<Challenge, Partial<FaceObservation>[]> = {
  LEFT: [{yaw: -25}],
  RIGHT: [{yaw: 25}],
  UP: [{pitch: 18}],
  DOWN: [{pitch: -18}],
  BLINK: [{}, {leftEyeOpen: 0.1, rightEyeOpen: 0.1}, {}],
};

/** Opens the liveness check as Brian, with a recorder that a test can delay or let fail. */
async function openCheck() {
  const server = practice();
  await server.signInAs('brian');
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  vi.spyOn(faceEngine, 'load').mockResolvedValue();
  vi.spyOn(PermissionsAndroid, 'request').mockResolvedValue('granted');
  // The test's own clock, so that a slow machine changes nothing.
  let t = nowMs();
  const recorder = {
    startedAt: null as number | null,
    startedMono: null as number | null,
    stoppedAt: null as number | null,
    lastError: null as string | null,
    start: vi.fn(async () => {
      Object.assign(recorder, {startedAt: Date.now(), startedMono: t});
      return true;
    }),
    stop: vi.fn(async () => {
      recorder.stoppedAt = Date.now();
      return {
        path: await writeFile('cache/check.mp4', new Blob(['moves'], {type: 'video/mp4'})),
        durationMs: 60_000,
      };
    }),
    cancel: vi.fn(async () => {}),
  };
  const check = new PhoneCheck({
    isMirrored: () => true,
    recorder: () => recorder as unknown as LivenessRecorder,
    onMicrophoneBlocked: () => {},
  });
  const onDone = vi.fn();
  const close = check.open(onDone);

  const see = (faces: Partial<FaceObservation>[], after = 100) => {
    t += after;
    const whole = {x: 160, y: 160, width: 160, height: 160, yaw: 0, pitch: 0, roll: 0, trackingId: 1};
    const seen = faces.map(face => ({...whole, leftEyeOpen: 1, rightEyeOpen: 1, ...face}));
    check.addFrame({frame: {t, imageWidth: 480, imageHeight: 480, faces: seen}, snapMs: 5, detectMs: 30});
  };
  const show = (face: Partial<FaceObservation>, frames = 4) => {
    for (let i = 0; i < frames; i++) see([face]);
  };
  const {state} = check;
  const waitForPhase = (phase: string) => expect.poll(() => state.get().phase).toBe(phase);
  const start = async () => {
    await check.start();
    await waitForPhase('active');
    show({}, 5);
    await expect.poll(() => recorder.start.mock.calls.length).toBeGreaterThan(0);
  };
  const makeAllMoves = async () => {
    await expect.poll(() => state.get().isRecording).toBe(true);
    for (const challenge of state.get().progress.challenges) {
      for (const move of MOVES[challenge]) show(move);
      show({});
    }
    await expect.poll(() => state.get().words?.mode).toBe('manual');
  };
  const session = () => server.world.verificationSessions.at(-1)!;
  return {
    ...server,
    id,
    recorder,
    check,
    state,
    onDone,
    close,
    see,
    show,
    waitForPhase,
    start,
    makeAllMoves,
    session,
  };
}

test('after moves and words, the recording is sent with its log, and the step is recorded', async () => {
  const {check, state, start, makeAllMoves, waitForPhase, onDone, session} = await openCheck();
  await start();
  expect(state.get().isFromServer).toBe(true);
  await makeAllMoves();
  check.finishWords();
  await waitForPhase('done');
  await expect.poll(() => onDone.mock.calls.length).toBe(1);
  await expect.poll(() => session().evidence.recording?.finding).toBe('fine');
  await expect
    .poll(() => session().completedSteps.liveness?.data)
    .toMatchObject({passed: true, score: 1, pipeline: 'v3'});
  expect(useKYCStore.getState().livenessResult).toMatchObject({
    recordingQueued: true,
    voiceMethod: 'unchecked',
  });
});

test('a step record that gets no answer is sent again automatically', async () => {
  const {check, start, makeAllMoves, waitForPhase, id, trouble, session} = await openCheck();
  await start();
  await makeAllMoves();
  trouble('cut', {path: `/api/verification/sessions/${id}/step-complete`});
  check.finishWords();
  await waitForPhase('done');
  await expect.poll(() => session().completedSteps.liveness?.completed).toBe(true);
});

test('a check that ends after the member has begun another session saves and sends nothing', async () => {
  const {check, start, makeAllMoves, recorder, id, requestsTo} = await openCheck();
  await start();
  await makeAllMoves();
  const {stop} = recorder;
  const save = stop.getMockImplementation()!;
  stop.mockImplementation(async () => {
    useKYCStore.getState().setSessionId('another');
    return save();
  });
  check.finishWords();
  await expect.poll(() => check.state.get().phase).toBe('done');
  expect(useKYCStore.getState().livenessResult).toBeNull();
  expect(requestsTo(`/api/verification/sessions/${id}/liveness-proof`)).toEqual([]);
});

test('a recording that starts only after the moves have restarted is cancelled', async () => {
  const {state, start, see, recorder} = await openCheck();
  let begin: (hasStarted: boolean) => void = () => {};
  recorder.start.mockImplementationOnce(() => new Promise(resolve => (begin = resolve)));
  await start();
  see([]);
  see([], 1600);
  expect(state.get()).toMatchObject({restartReason: 'faceLost', progress: {stage: 'baseline'}});
  begin(true);
  await expect.poll(() => recorder.cancel.mock.calls.length).toBeGreaterThan(0);
  expect(state.get().isRecording).toBe(false);
});

test.each([
  ['microphone/busy', 'liveness.err.micBusy'],
  ['microphone/missing', 'liveness.err.micMissing'],
  ['permission/microphone', 'liveness.err.mic'],
  ['capture/unknown', 'liveness.err.recordingStart'],
])('the error if the recording can’t start because of %s', async (code, error) => {
  const {state, start, recorder, waitForPhase} = await openCheck();
  recorder.start.mockImplementation(async () => {
    recorder.lastError = code;
    return false;
  });
  await start();
  await waitForPhase('error');
  expect(state.get().error).toBe(error);
});

test('the time for a check doesn’t start while the member is in another app', async () => {
  const {check, state, see} = await openCheck();
  const loading = Promise.withResolvers<void>();
  vi.mocked(faceEngine.load).mockReturnValueOnce(loading.promise);
  const started = check.start();
  vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  loading.resolve();
  await started;
  see([{}], 600_000);
  expect(state.get()).toMatchObject({phase: 'intro', expiries: 0});
});

test('leaving the page ends the check silently, leaving the app ends it with a message', async () => {
  const {check, state, start, waitForPhase} = await openCheck();
  await start();
  check.onBlur();
  await waitForPhase('intro');
  expect(state.get().error).toBeNull();
  await start();
  check.onBackground();
  await waitForPhase('error');
  expect(state.get().error).toBe('liveness.err.background');
});

test('a member who can’t make a move can go on without it, and an officer decides', async () => {
  const {check, state, start, show, waitForPhase, session} = await openCheck();
  await start();
  await expect.poll(() => state.get().isRecording).toBe(true);
  const {challenges} = state.get().progress;
  for (const [i, challenge] of challenges.entries()) {
    if (challenge !== 'BLINK') {
      for (const move of MOVES[challenge]) show(move);
      show({});
      continue;
    }
    // This member's eyes are always shut.
    show({leftEyeOpen: 0, rightEyeOpen: 0}, 20);
    expect(state.get().progress.index).toBe(i);
    check.skipStep();
  }
  await expect.poll(() => state.get().words?.mode).toBe('manual');
  check.finishWords();
  await waitForPhase('done');
  await expect.poll(() => session().completedSteps.liveness?.data).toMatchObject({challengesPassed: 3});
  await expect.poll(() => session().evidence.recording?.finding).toBe('liveness');
});

test('after 20 seconds without progress the member may skip what is asked, and later let the server check; a new try offers neither at first', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  const {check, state, see, waitForPhase} = await openCheck();
  await check.start();
  see([{yaw: 40}]);
  vi.advanceTimersByTime(19_000);
  expect(state.get().fallback).toBeNull();
  vi.advanceTimersByTime(1000);
  expect(state.get().fallback).toBe('skip');
  check.skipStep();
  vi.advanceTimersByTime(20_000);
  expect(state.get().fallback).toBe('server');
  check.onBackground();
  await waitForPhase('error');
  check.retry();
  await check.start();
  expect(state.get().fallback).toBeNull();
});

test('"Go on without it" disappears once the member has made the move', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  const {state, start, show} = await openCheck();
  await start();
  await expect.poll(() => state.get().isRecording).toBe(true);
  vi.advanceTimersByTime(20_000);
  expect(state.get().fallback).toBe('skip');
  for (const move of MOVES[state.get().progress.challenges[0]!]) show(move);
  expect(state.get()).toMatchObject({fallback: null, progress: {index: 1}});
});

test('checks that run out of time are counted, so that another way can be offered', async () => {
  const {check, state, start, see, waitForPhase} = await openCheck();
  for (const expiries of [1, 2]) {
    await start();
    see([{}], 1_000_000);
    await waitForPhase('error');
    expect(state.get()).toMatchObject({error: 'liveness.err.expired', expiries});
    check.retry();
  }
});
