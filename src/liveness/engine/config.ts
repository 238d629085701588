/** Angles in degrees, times in milliseconds, eyes from 0 (closed) to 1 (open), sizes as shares. */
export const DEFAULT_CONFIG = {
  /** How far a turn or a tilt must go, measured from the baseline. */
  yawThreshold: 22,
  pitchThreshold: 15,
  /** A move, or the eyes after a blink, must be held for `holdMs` less `holdSlackMs`. */
  holdMs: 250,
  holdSlackMs: 50,
  /** While a move is held, the head may come back to this share of the threshold. */
  releaseFraction: 0.85,
  /** A head that is still turned from the last move must first come back to this share of the threshold. */
  startFraction: 0.5,
  offAxisPitchForTurn: 25,
  offAxisYawForTilt: 20,

  /**
   * Eyes count as closed below `blinkClosed` and as open above `blinkOpen`; narrow eyes get thresholds of
   * their own.
   */
  blinkClosed: 0.25,
  blinkOpen: 0.6,
  blinkMinClosedFrames: 2,
  /** On a slow phone, a single frame may show the whole blink. It counts only if the eyes are deeply closed in it. */
  blinkSlowFrameMs: 180,
  blinkDeepFraction: 0.4,
  blinkMaxYaw: 20,
  blinkMaxPitch: 20,

  baselineFrames: 5,
  baselineMaxSpread: 8,
  baselineMaxYaw: 20,
  baselineMaxPitch: 25,

  /** The check restarts if the face is away, or not alone, for longer than this. */
  lostFaceMs: 1500,
  multiFaceMs: 1500,
  multiFaceConfirmFrames: 2,
  /** How wide another face must be to count, as a share of the picture and of the member's face. */
  largeFaceMinFrac: 0.18,
  largeFaceRelFrac: 0.5,

  /** From this many degrees in the wrong direction, the member is told so. */
  oppositeDeg: 15,

  /** Within these limits, a face with a new tracking id counts as the same person. */
  reacquireMaxGapMs: 700,
  reacquireMinIou: 0.3,
  reacquireMaxSizeRatio: 1.6,

  tooFarFrac: 0.22,
  tooCloseFrac: 0.92,
  maxSamples: 400,
  noticeMs: 2600,
  passFlashMs: 700,
};
export type EngineConfig = typeof DEFAULT_CONFIG;
