import type {EyeThresholds} from './baseline';
import type {ChallengeFrame, ChallengeState} from './ChallengeState';
import type {EngineConfig} from './config';
import type {EngineStatus} from './records';
import {roundToTenths} from './rounding';

/** Follows a blink. Returns what to tell the member about it; null once she has made it. */
export function followBlink(
  state: ChallengeState,
  seen: ChallengeFrame,
  eyes: EyeThresholds,
  config: EngineConfig,
): EngineStatus | null {
  const {t, face, pose, isRecorded} = seen;
  const {leftEyeOpen: left, rightEyeOpen: right} = face;
  const isFrontal =
    Math.abs(pose.relYaw) <= config.blinkMaxYaw && Math.abs(pose.relPitch) <= config.blinkMaxPitch;
  if (!isFrontal || left === null || right === null) {
    state.reopenSince = null;
    return isFrontal ? 'eyesUnclear' : 'faceScreen';
  }
  const closedLevel = Math.max(left, right);
  const areOpen = Math.min(left, right) > eyes.open;
  const holdMs = config.holdMs - config.holdSlackMs;

  if (state.blink === 'needOpen') {
    if (areOpen) state.blink = 'needClosed';
  } else if (state.blink === 'needClosed') {
    if (isRecorded && closedLevel < eyes.closed) countClosed(state, closedLevel, seen, eyes, config);
    else
      Object.assign(state, {
        hadShortBlink: state.hadShortBlink || state.closedFrames > 0,
        closedFrames: 0,
        closedEye: 1,
      });
  } else {
    state.reopenSince = areOpen && isRecorded ? (state.reopenSince ?? t) : null;
    if (state.reopenSince !== null && t - state.reopenSince >= holdMs) return null;
  }

  if (state.blink === 'needOpen') {
    state.fill = 0;
    return 'openEyes';
  }
  if (state.blink === 'needClosed') {
    state.fill = state.closedFrames > 0 ? 0.35 : 0.05;
    return state.closedFrames > 0 || state.hadShortBlink ? 'keepClosed' : 'closeEyes';
  }
  if (state.reopenSince !== null) {
    state.fill = 0.7 + 0.3 * Math.min(1, (t - state.reopenSince) / Math.max(1, holdMs));
    return 'holdOpen';
  }
  state.fill = 0.6;
  return !isRecorded && areOpen ? 'startingRecording' : 'nowOpen';
}

function countClosed(
  state: ChallengeState,
  level: number,
  {pose, frameGap}: ChallengeFrame,
  eyes: EyeThresholds,
  {blinkMinClosedFrames, blinkSlowFrameMs, blinkDeepFraction}: EngineConfig,
) {
  state.closedFrames += 1;
  if (level < state.closedEye) {
    state.closedEye = level;
    state.peakYaw = roundToTenths(pose.relYaw);
    state.peakPitch = roundToTenths(pose.relPitch);
  }
  const isDeep = frameGap >= blinkSlowFrameMs && level < eyes.closed * blinkDeepFraction;
  if (state.closedFrames >= blinkMinClosedFrames || isDeep) state.blink = 'needReopened';
}
