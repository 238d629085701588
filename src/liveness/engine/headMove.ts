import type {ChallengeState, Seen} from './ChallengeState';
import {type Challenge, isTurn} from './challenges';
import type {EngineConfig} from './config';
import type {EngineStatus, Pose} from './records';
import {tenths} from './rounding';

const LEAST_FILL_OF_A_MOVE = 0.08;

type HeadMove = Exclude<Challenge, 'BLINK'>;

/** Returns how far the head has gone in the asked direction, in degrees. */
function distance(move: HeadMove, {userYaw, relPitch}: Pose): number {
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

/** Returns whether a move may begin from here: a head that is turned already must come back first. */
export const mayBegin = (move: HeadMove, pose: Pose, config: EngineConfig) =>
  distance(move, pose) <= thresholdOf(move, config) * config.armFraction;

/** Follows a turn or a tilt of the head. Returns what to tell the member about it; null once she has made it. */
export function followHeadMove(
  move: HeadMove,
  state: ChallengeState,
  {t, pose, isRecorded}: Seen,
  config: EngineConfig,
): EngineStatus | null {
  const threshold = thresholdOf(move, config);
  const gone = distance(move, pose);

  state.fill = Math.min(1, Math.max(0, gone / threshold));
  const isAside = isTurn(move)
    ? Math.abs(pose.relPitch) > config.offAxisPitchForTurn
    : Math.abs(pose.userYaw) > config.offAxisYawForTilt;
  if (gone > state.peakProj) {
    state.peakProj = gone;
    state.peakYaw = tenths(pose.relYaw);
    state.peakPitch = tenths(pose.relPitch);
  }
  if (mayBegin(move, pose, config)) state.armed = true;

  const canHold = state.armed && !isAside && isRecorded;
  const least = state.holdSince === null ? threshold : threshold * config.releaseFraction;
  state.holdSince = canHold && gone >= least ? (state.holdSince ?? t) : null;
  if (state.holdSince !== null && t - state.holdSince >= config.holdMs - config.holdSlackMs) return null;

  if (!state.armed) return 'backToMiddle';
  if (isAside) return isTurn(move) ? 'levelHead' : 'faceScreen';
  if (gone <= -config.oppositeDeg) return 'otherWay';
  if (!isRecorded && gone >= threshold) return 'startingRecording';
  if (state.holdSince !== null) return 'holdIt';
  return state.fill > LEAST_FILL_OF_A_MOVE ? 'turning' : 'turn';
}
