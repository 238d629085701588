/** How far the member has come with the move that is asked of her. */
export interface ChallengeState {
  startedT: number;
  fill: number;
  /** Whether the move may begin: a head that is turned already must come back first. */
  armed: boolean;
  holdSince: number | null;
  opposite: boolean;
  offAxis: boolean;
  /** Where the move went furthest or the eyes were most closed, measured from the baseline. */
  peakProj: number;
  peakYaw: number;
  peakPitch: number;
  blink: 'needOpen' | 'armed' | 'closed';
  closedFrames: number;
  closedEye: number;
  reopenSince: number | null;
  shortBlink: boolean;
  blinkHint: 'none' | 'eyesUnknown' | 'notFrontal';
}

export const newChallengeState = (startedT: number, armed = true): ChallengeState => ({
  startedT,
  fill: 0,
  armed,
  holdSince: null,
  opposite: false,
  offAxis: false,
  peakProj: -Infinity,
  peakYaw: 0,
  peakPitch: 0,
  blink: 'needOpen',
  closedFrames: 0,
  closedEye: 1,
  reopenSince: null,
  shortBlink: false,
  blinkHint: 'none',
});
