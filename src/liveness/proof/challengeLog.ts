import {Platform} from 'react-native';
import {APP_VERSION} from '../../core/build/config';
import {epochFromMono} from '../clock';
import {median, roundToTenths} from '../engine/rounding';
import {hapticsAvailable} from '../haptics';
import type {LivenessAttempt} from '../onPhone/LivenessAttempt';

const between = (from: number | null, to: number | null) =>
  from === null || to === null ? null : Math.round(to - from);

export function timingsOf({startedMono, marks, engineLog, restarts}: LivenessAttempt) {
  return {
    prepMs: between(startedMono, marks.firstBaseline),
    baselineMs: between(marks.baselineStart, marks.baselineDone),
    challengesMs: between(marks.firstChallenge, marks.lastPass),
    perChallengeMs: (engineLog?.events ?? []).map(({startedMs, passedMs}) => passedMs - startedMs),
    wordsMs: between(marks.wordsShown, marks.voiceEnd),
    totalMs: between(startedMono, marks.finished),
    restarts,
  };
}

export function frameStats({frames, firstFrameAt, marks, snapMs, detectMs}: LivenessAttempt) {
  const spanMs = firstFrameAt === null || marks.voiceEnd === null ? 0 : marks.voiceEnd - firstFrameAt;
  const middle = (times: number[]) => (times.length ? Math.round(median(times)) : null);
  return {
    count: frames,
    fps: spanMs > 0 ? roundToTenths((frames / spanMs) * 1000) : null,
    snapshotMsMedian: middle(snapMs),
    detectMsMedian: middle(detectMs),
  };
}

const recognizerOf = ({listenerReport, speechAvailable}: LivenessAttempt) =>
  listenerReport?.state ?? (speechAvailable ? 'not-started' : 'unavailable');

/** Returns the full log of a check, which is sent with its recording. */
export function buildChallengeLog(attempt: LivenessAttempt) {
  const {nonce, nonceError, engineLog: log, words, voice, marks, recordingStartedMono} = attempt;
  return {
    version: 3,
    nonce: nonce?.nonce ?? null,
    challenges: attempt.challenges,
    challengeSource: attempt.challengeSource,
    ...(attempt.serverChallengesRejected && {serverChallengesRejected: true}),
    ...(nonceError && {nonceError}),
    expiresAt: nonce?.serverExpiresAt ?? null,
    recordingStartedAt: attempt.recordingStartedAt,
    recordingStoppedAt: attempt.recordingStoppedAt,
    recordingDurationMs: attempt.recording?.durationMs ?? null,
    yawSign: log?.yawSign ?? 1,
    yawSignFlipped: false,
    baseline: log?.baseline ?? null,
    thresholds: log?.thresholds ?? null,
    events: log?.events ?? [],
    samples: log?.samples ?? [],
    samplesStride: log?.samplesStride ?? 1,
    analysedImage: log?.analysedImage ?? null,
    frameSource: 'preview-snapshot',
    conventions: {
      angles: 'ML Kit on the mirrored selfie preview: yaw > 0 turns to the image right, pitch > 0 faces up',
      events: 'peakYaw/peakPitch relative to baseline; with yawSign 1 the member’s LEFT is negative yaw',
      samples: 'absolute angles; box in analysedImage pixels',
      times: 'ms since recordingStartedAt (recordingStartedAt is when startRecording was called)',
    },
    trackEvents: log?.trackEvents ?? [],
    restarts: (log?.restarts ?? []).map(({t, reason}) => ({reason, at: Math.round(epochFromMono(t))})),
    voice: {
      words: words?.words ?? [],
      wordsSource: words?.source ?? null,
      heardOnDevice: voice?.heardOnDevice ?? [],
      method: voice?.method ?? null,
      recognizer: recognizerOf(attempt),
      recognizerDetail: attempt.listenerReport,
      startedMs: between(recordingStartedMono, marks.wordsShown),
      endedMs: between(recordingStartedMono, marks.voiceEnd),
      serverCheck: null,
    },
    timings: timingsOf(attempt),
    frames: frameStats(attempt),
    haptics: hapticsAvailable(),
    app: APP_VERSION,
    platform: `android ${Platform.Version}`,
  };
}

/** Returns the short log of a check, which is its step's record. */
export function buildStepSummary(attempt: LivenessAttempt, recordingQueued: boolean) {
  const {engineLog, challenges, challengeSource, words, voice} = attempt;
  const events = engineLog?.events ?? [];
  const score = events.length / Math.max(1, challenges.length);
  return {
    score,
    livenessScore: score,
    challengesPassed: events.length,
    challengesTotal: challenges.length,
    passed: true,
    ...(words && {voiceChallengeWords: words.words}),
    pipeline: 'v3',
    poseSource: 'device',
    challengeSource,
    challenges,
    challengeEvents: events,
    yawSign: engineLog?.yawSign ?? 1,
    voice: {
      method: voice?.method ?? null,
      heardOnDevice: voice?.heardOnDevice ?? [],
      recognizer: recognizerOf(attempt),
    },
    timings: timingsOf(attempt),
    frames: frameStats(attempt),
    recordingQueued,
  };
}
