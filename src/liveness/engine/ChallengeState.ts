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

/** How far the member has come with the current move. */
export interface ChallengeState {
  startedT: number;
  /** From 0 to 1, as the guide shows it. */
  fill: number;
  /** False while the head is still turned from the last move: it must come back to the middle first. */
  canStart: boolean;
  holdSince: number | null;
  /** The furthest that the head has gone in the asked direction, in degrees. */
  peakDistance: number;
  /** The head's angles at that moment; for a blink, when the eyes were most closed. Measured from the baseline. */
  peakYaw: number;
  peakPitch: number;
  /** What the eyes must do next for a blink. */
  blink: 'needOpen' | 'needClosed' | 'needReopened';
  closedFrames: number;
  /** For a blink: how open the less closed eye was at the moment when the eyes were most closed, from 0 to 1. */
  closedEye: number;
  reopenSince: number | null;
  /** True once the eyes have closed too briefly to count. */
  hadShortBlink: boolean;
}

export const newChallengeState = (startedT: number, canStart = true): ChallengeState => ({
  startedT,
  fill: 0,
  canStart,
  holdSince: null,
  peakDistance: -Infinity,
  peakYaw: 0,
  peakPitch: 0,
  blink: 'needOpen',
  closedFrames: 0,
  closedEye: 1,
  reopenSince: null,
  hadShortBlink: false,
});
