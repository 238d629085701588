import type {Challenge} from './challenges';

export type Box = [x: number, y: number, width: number, height: number];

/** One face, as the phone's face detection reports it. */
export interface FaceObservation {
  x: number;
  y: number;
  width: number;
  height: number;
  /** Degrees: yaw grows as the face turns towards the image's right, pitch as it looks up. */
  yaw: number;
  pitch: number;
  roll: number;
  /** From 0 (closed) to 1 (open); null if unknown. */
  leftEyeOpen: number | null;
  rightEyeOpen: number | null;
  trackingId: number | null;
}

export interface EngineFrame {
  /** When the phone began to take the frame, on the monotonic clock. */
  t: number;
  imageWidth: number;
  imageHeight: number;
  /** Null when the picture could not be analysed. */
  faces: FaceObservation[] | null;
}

export type RestartReason = 'faceLost' | 'trackingChanged' | 'multipleFaces';

export type EngineEvent = {t: number} & (
  | {type: 'baselineDone' | 'complete' | 'expired'}
  | {type: 'challengeStarted' | 'challengePassed'; index: number; challenge: Challenge}
  | {type: 'restart'; reason: RestartReason}
  | {type: 'trackReacquired'; from: number; to: number}
);

export type YawSign = 1 | -1;
/**
 * `baseline`: the member looks straight at the screen. `challenge`: she makes the moves. `monitor`: all moves are done,
 * and she says the words.
 */
export type Phase = 'idle' | 'baseline' | 'challenge' | 'monitor' | 'finished' | 'expired';
export type FaceCount = 'none' | 'one' | 'many';

export type EngineStatus =
  | 'noFace'
  | 'manyFaces'
  | 'tooFar'
  | 'tooClose'
  | 'faceFound'
  | 'lookStraight'
  | 'holdStill'
  | 'startingRecording'
  | 'turn'
  | 'turning'
  | 'holdIt'
  | 'otherWay'
  | 'backToMiddle'
  | 'levelHead'
  | 'faceScreen'
  | 'openEyes'
  | 'closeEyes'
  | 'keepClosed'
  | 'nowOpen'
  | 'holdOpen'
  | 'eyesUnclear'
  | 'monitoring'
  | 'expired'
  | 'finished';

/** Angles from the baseline; `userYaw` grows towards the member's own right. */
export interface Pose {
  userYaw: number;
  relYaw: number;
  relPitch: number;
}

/** How the member holds her head when she looks straight at the screen. */
export interface Baseline {
  yaw: number;
  pitch: number;
  roll: number;
  eyeOpen: number | null;
  frames: number;
}

/** Times count from the start of the recording, angles from the baseline. */
export interface PassedChallenge {
  challenge: Challenge;
  startedMs: number;
  passedMs: number;
  peakYaw: number;
  peakPitch: number;
  closedEye?: number;
}

export interface EngineSample {
  t: number;
  yaw: number | null;
  pitch: number | null;
  roll: number | null;
  leftEye: number | null;
  rightEye: number | null;
  box: Box | null;
  trackingId: number | null;
  faces: number;
}

export interface TrackEvent {
  t: number;
  from: number;
  to: number;
}

export interface Restart {
  /** On the monotonic clock. */
  t: number;
  reason: RestartReason;
}

/** What the screen draws of one move. */
export interface MoveView {
  /** True if the check asks for this move. */
  used: boolean;
  done: boolean;
  active: boolean;
  fill: number;
}

/** What the screen draws. */
export interface EngineView {
  phase: Phase;
  index: number;
  total: number;
  current: Challenge | null;
  challenges: Challenge[];
  passed: boolean[];
  /** How far the current move has come, from 0 to 1. */
  fill: number;
  holding: boolean;
  faceCount: FaceCount;
  status: EngineStatus;
  notice: {reason: RestartReason; until: number} | null;
  justPassed: {challenge: Challenge; t: number} | null;
  yawSign: YawSign;
  recordingLive: boolean;
  moves: Record<Challenge, MoveView>;
  debug: {
    yaw: number | null;
    pitch: number | null;
    roll: number | null;
    userYaw: number | null;
    relPitch: number | null;
    leftEye: number | null;
    rightEye: number | null;
    trackingId: number | null;
    faces: number;
  };
}

/** What goes to the server with the recording. */
export interface EngineLog {
  yawSign: YawSign;
  baseline: Baseline | null;
  thresholds: {yaw: number; pitch: number; blinkClosed: number; blinkOpen: number; holdMs: number};
  events: PassedChallenge[];
  samples: EngineSample[];
  samplesStride: number;
  analysedImage: [width: number, height: number] | null;
  trackEvents: TrackEvent[];
  trackEventsDropped: number;
  restarts: Restart[];
}
