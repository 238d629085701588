import type {FaceObservation, Pose} from './records';

/** What one frame shows while the member is asked for a move. */
export interface ChallengeFrame {
  t: number;
  face: FaceObservation;
  pose: Pose;
  /** True once the recording runs. No move counts before that. */
  isRecorded: boolean;
  /** Milliseconds since the frame before. */
  frameGap: number;
}

/** How far the member has come with the move that is asked of her. */
export interface ChallengeState {
  startedT: number;
  fill: number;
  /** True once the move may begin: a head that is turned already must come back first. */
  armed: boolean;
  holdSince: number | null;
  /** How far the head has gone in the asked direction at most, in degrees. */
  peakDistance: number;
  /** Where the head was at that moment or when the eyes were most closed, measured from the baseline. */
  peakYaw: number;
  peakPitch: number;
  blink: 'needOpen' | 'armed' | 'closed';
  closedFrames: number;
  closedEye: number;
  reopenSince: number | null;
  shortBlink: boolean;
}

export const newChallengeState = (startedT: number, armed = true): ChallengeState => ({
  startedT,
  fill: 0,
  armed,
  holdSince: null,
  peakDistance: -Infinity,
  peakYaw: 0,
  peakPitch: 0,
  blink: 'needOpen',
  closedFrames: 0,
  closedEye: 1,
  reopenSince: null,
  shortBlink: false,
});
