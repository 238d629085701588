import {PermissionsAndroid} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import type {FaceFinding, HearingFinding} from '../../../server/livenessJudge';
import {practice} from '../../../server/testing';
import {ApiError, apiClient} from '../../core/api/apiClient';
import {sendUpload, uploadQueue, useKYCStore} from '../../identity';
import {CameraError, type CameraHandle} from '../../platform/camera';
import {writeFile} from '../../platform/Files';
import {judgeWords} from './mlJudge';
import {ServerCheck} from './ServerCheck';
import {countFilled, emptyRing, fillTicks, isRingComplete, RING_TICKS, type TickRing} from './tickRing';

afterEach(() => {
  useKYCStore.getState().reset();
});

const ticksOf = ({filled}: TickRing) => filled.flatMap((isFilled, tick) => (isFilled ? tick : []));

test.each([
  ['the face at the dot', 0, {angle: 0}, [0, 1, 2, 3, 4, 5, 6, 42, 43, 44, 45, 46, 47], 7],
  ['exactly 45 degrees away', 6, {angle: 0}, [0, 1, 2, 3, 4, 5, 6], 7],
  ['an angle below zero', 44, {angle: -30}, [0, 1, 2, 38, 39, 40, 41, 42, 43, 44, 45, 46, 47], 3],
  ['the other side', 0, {angle: 180}, [], 0],
  ['a face that hardly moves', 0, {angle: 0, magnitude: 0.039}, [], 0],
  ['a server that still warms up', 0, {angle: 0, isWarmUp: true}, [], 0],
])('which ticks near the dot are filled: %s', (_, target, seen, ticks, next) => {
  const ring = fillTicks({...emptyRing(), target}, target, {magnitude: 0.04, isWarmUp: false, ...seen});
  expect(ticksOf(ring)).toEqual(ticks);
  expect(ring.target).toBe(next);
});

test('a round is complete once 40 ticks were filled by at least eight frames, or all ticks are filled', () => {
  const ring = (filled: number, fillingFrames: number): TickRing => ({
    filled: Array.from({length: RING_TICKS}, (_, tick) => tick < filled),
    target: 0,
    fillingFrames,
  });
  expect([ring(40, 8), ring(40, 7), ring(39, 9), ring(48, 4)].map(isRingComplete)).toEqual([
    true,
    false,
    false,
    true,
  ]);
  expect(countFilled(ring(40, 8))).toBe(40);
});

test('if the microphone is refused, the error says so and the settings are offered', async () => {
  vi.spyOn(PermissionsAndroid, 'request').mockResolvedValue('never_ask_again');
  const onBlocked = vi.fn();
  const check = new ServerCheck(() => null, onBlocked);
  const close = check.open(() => {});
  await check.start();
  expect(check.state.get()).toMatchObject({stage: 'error'});
  expect(check.state.get().error).toContain('Allow the microphone');
  expect(onBlocked).toHaveBeenCalledOnce();
  check.retry();
  expect(check.state.get().stage).toBe('waiting');
  close();
});

/** Starts the check as Brian. `findings` say what the server sees and hears. */
async function startCheck(findings: {faceFinding?: FaceFinding; hearingFinding?: HearingFinding} = {}) {
  const server = practice();
  Object.assign(server.world, findings);
  await server.signInAs('brian');
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  vi.spyOn(PermissionsAndroid, 'request').mockResolvedValue('granted');
  const write = (name: string, type: string) => writeFile(`cache/${name}`, new Blob(['a face'], {type}));
  const picture = async () => ({path: await write('face.jpg', 'image/jpeg'), width: 4, height: 3});
  const camera = {
    isMirrored: true,
    takeSnapshot: picture,
    takePhoto: picture,
    startRecording: vi.fn<CameraHandle['startRecording']>(async () => 0),
    stopRecording: vi.fn(async () => {}),
    cancelRecording: async () => latest().onError(new CameraError('capture/recording-cancelled', '')),
  };
  const latest = () => camera.startRecording.mock.lastCall![0];
  const check = new ServerCheck(
    () => camera,
    () => {},
    async () => {},
  );
  const close = check.open(() => {});
  void check.start();
  const finishRecording = async () =>
    latest().onFinished({path: await write('words.mp4', 'video/mp4'), duration: 8});
  const waitForSpeech = (times = 1) => expect.poll(() => camera.stopRecording.mock.calls.length).toBe(times);
  const session = () => server.world.verificationSessions.find(known => known.id === id)!;
  return {...server, id, check, finishRecording, waitForSpeech, session, close};
}

/** Lets Brian's face follow the dot and his words be recorded. */
async function recordWords() {
  const check = await startCheck();
  await check.waitForSpeech();
  return check;
}

test('while the recording of the words is being saved, the member isn’t asked to say them again', async () => {
  const {check, close} = await recordWords();
  expect(check.state.get()).toMatchObject({stage: 'voice', isSpeaking: false, isChecking: true});
  close();
});

test('a recording that arrived is not replaced by a photo if the response was lost', async () => {
  const {world, id, check, finishRecording, close} = await recordWords();
  const path = `/api/verification/sessions/${id}/liveness-proof`;
  world.troubles.push({kind: 'lost', path, left: 1, seconds: 0});
  await finishRecording();
  await expect.poll(() => check.state.get().stage).toBe('done');
  const {recording} = world.verificationSessions.find(session => session.id === id)!.evidence;
  expect(world.files[recording!.url.split('/').at(-1)!]).toMatchObject({type: 'video/mp4'});
  close();
});

test('after a repeated check, a recording that never arrived doesn’t block the send for review', async () => {
  const {id, check, finishRecording, close} = await recordWords();
  const lost = new ApiError('The app closed before this was sent.', 410);
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => Promise.reject(lost)});
  await finishRecording();
  await expect.poll(() => check.state.get().stage).toBe('done');
  expect(await uploadQueue.waitForAll(id)).toMatchObject({ok: true});
  close();
});

test('a slow upload of the words doesn’t time out while it makes progress', async () => {
  const {trouble} = practice();
  const {send} = XMLHttpRequest.prototype;
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, body) {
    setInterval(() => this.upload.dispatchEvent(new Event('progress')), 10_000);
    send.call(this, body);
  });
  const recording = await writeFile('cache/words.mp4', new Blob(['words'], {type: 'video/mp4'}));
  vi.useFakeTimers();
  trouble('slow', {seconds: 120});
  const judged = vi.fn();
  void judgeWords(recording, ['uhuru'], null).then(judged);
  await expect
    .poll(async () => {
      await vi.advanceTimersByTimeAsync(10_000);
      return judged.mock.lastCall;
    })
    .toEqual([{heard: ['uhuru'], problem: null}]);
});

test('the member is told that the server doesn’t answer, until it answers again', async () => {
  const {world, check, close} = await startCheck({faceFinding: 'unavailable'});
  await expect.poll(() => check.state.get().isCutOff).toBe(true);
  world.faceFinding = 'still';
  await expect.poll(() => check.state.get()).toMatchObject({isCutOff: false, hasFace: true});
  close();
});

test('a member who can neither follow the dot nor be understood goes on, and an officer gets the recording', async () => {
  vi.useFakeTimers({shouldAdvanceTime: true});
  const {check, finishRecording, waitForSpeech, session, close} = await startCheck({
    faceFinding: 'still',
    hearingFinding: 'some',
  });
  await vi.advanceTimersByTimeAsync(20_000);
  expect(check.state.get().canSkip).toBe(true);
  void check.skipStep();
  for (const times of [1, 2]) {
    await waitForSpeech(times);
    await finishRecording();
    await expect.poll(() => check.state.get().voiceError).toContain('1/3');
    expect(check.state.get().canSkip).toBe(times === 2);
    if (times === 1) void check.retryWords();
  }
  await check.skipStep();
  expect(check.state.get().stage).toBe('done');
  expect(session().evidence.recording).toBeTruthy();
  await expect.poll(() => session().completedSteps.liveness?.data).toMatchObject({challengesPassed: 0});
  close();
});
