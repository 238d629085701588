import type {ChallengeFrame, ChallengeState} from './ChallengeState';
import {type Challenge, isTurn} from './challenges';
import type {EngineConfig} from './config';
import type {EngineStatus, Pose} from './records';
import {roundToTenths} from './rounding';

const MIN_FILL_OF_A_MOVE = 0.08;

type HeadMove = Exclude<Challenge, 'BLINK'>;

/** Returns how far the head has gone in the asked direction, in degrees. */
function distanceOf(move: HeadMove, {userYaw, relPitch}: Pose): number {
  switch (move) {
    case 'LEFT':
      return -userYaw;
    case 'RIGHT':
      return userYaw;
    case 'UP':
      return relPitch;
    case 'DOWN':
      return -relPitch;
  }
}

const thresholdOf = (move: HeadMove, {yawThreshold, pitchThreshold}: EngineConfig) =>
  isTurn(move) ? yawThreshold : pitchThreshold;

/** Returns whether a move may start from this pose. A head that is already turned must come back first. */
export const mayStart = (move: HeadMove, pose: Pose, config: EngineConfig) =>
  distanceOf(move, pose) <= thresholdOf(move, config) * config.startFraction;

/** Follows a turn or a tilt of the head. Returns what to tell the member about it; null once she has made it. */
export function followHeadMove(
  move: HeadMove,
  state: ChallengeState,
  {t, pose, isRecorded}: ChallengeFrame,
  config: EngineConfig,
): EngineStatus | null {
  const threshold = thresholdOf(move, config);
  const distance = distanceOf(move, pose);

  state.fill = Math.min(1, Math.max(0, distance / threshold));
  const isOffAxis = isTurn(move)
    ? Math.abs(pose.relPitch) > config.offAxisPitchForTurn
    : Math.abs(pose.userYaw) > config.offAxisYawForTilt;
  if (distance > state.peakDistance) {
    state.peakDistance = distance;
    state.peakYaw = roundToTenths(pose.relYaw);
    state.peakPitch = roundToTenths(pose.relPitch);
  }
  if (mayStart(move, pose, config)) state.canStart = true;

  const canHold = state.canStart && !isOffAxis && isRecorded;
  const least = state.holdSince === null ? threshold : threshold * config.releaseFraction;
  state.holdSince = canHold && distance >= least ? (state.holdSince ?? t) : null;
  if (state.holdSince !== null && t - state.holdSince >= config.holdMs - config.holdSlackMs) return null;

  if (!state.canStart) return 'backToMiddle';
  if (isOffAxis) return isTurn(move) ? 'levelHead' : 'faceScreen';
  if (distance <= -config.oppositeDeg) return 'otherWay';
  if (!isRecorded && distance >= threshold) return 'startingRecording';
  if (state.holdSince !== null) return 'holdIt';
  return state.fill > MIN_FILL_OF_A_MOVE ? 'turning' : 'turn';
}
