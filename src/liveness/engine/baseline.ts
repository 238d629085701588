import type {EngineConfig} from './config';
import type {Baseline, FaceObservation} from './records';
import {median, roundToHundredths, roundToTenths} from './rounding';

export interface BaselineSample {
  yaw: number;
  pitch: number;
  roll: number;
  /** How open the less open eye is; null unless both are known. */
  eye: number | null;
  trackingId: number | null;
}

export const baselineSample = (face: FaceObservation): BaselineSample => {
  const {yaw, pitch, roll, leftEyeOpen, rightEyeOpen, trackingId} = face;
  const areKnown = leftEyeOpen !== null && rightEyeOpen !== null;
  return {yaw, pitch, roll, eye: areKnown ? Math.min(leftEyeOpen, rightEyeOpen) : null, trackingId};
};

/** Eyes count as open above `open` and as closed below `closed`, from 0 (closed) to 1 (open). */
export interface EyeThresholds {
  open: number;
  closed: number;
}

const MIN_FRAMES_WITH_EYES = 3;

/** Returns the median of the last frames, once there are enough and the head was still; null until then. */
export function measureBaseline(samples: BaselineSample[], config: EngineConfig) {
  const spread = (values: number[]) => Math.max(...values) - Math.min(...values);
  const [yaws, pitches, rolls] = [
    samples.map(sample => sample.yaw),
    samples.map(sample => sample.pitch),
    samples.map(sample => sample.roll),
  ];
  if (samples.length < config.baselineFrames) return null;
  if (Math.max(spread(yaws), spread(pitches)) > config.baselineMaxSpread) return null;
  const eyes = samples.flatMap(({eye}) => eye ?? []);
  const eye = eyes.length >= MIN_FRAMES_WITH_EYES ? median(eyes) : null;
  const baseline: Baseline = {
    yaw: roundToTenths(median(yaws)),
    pitch: roundToTenths(median(pitches)),
    roll: roundToTenths(median(rolls)),
    eyeOpen: eye === null ? null : roundToHundredths(eye),
    frames: samples.length,
  };
  return {baseline, eyes: eye === null ? null : thresholdsFor(eye, config)};
}

/** Returns thresholds for the member's own eyes: narrow eyes never look as open as wide ones. */
function thresholdsFor(usual: number, {blinkOpen, blinkClosed}: EngineConfig): EyeThresholds {
  const open = Math.min(blinkOpen, Math.max(0.35, 0.85 * usual));
  const closed = Math.min(blinkClosed, Math.max(0.08, 0.4 * usual));
  return {open, closed: closed > open - 0.15 ? Math.max(0.05, open - 0.15) : closed};
}
