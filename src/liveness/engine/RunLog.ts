import {boxOf} from './faces';
import type {Box, EngineLog, EngineSample, FaceObservation, PassedChallenge, TrackEvent} from './records';
import {roundIfKnown, roundToHundredths, roundToTenths} from './rounding';

const MAX_TRACK_EVENTS = 60;

/** Collects the log of one run for the server. Its times are measured from the start of the recording. */
export class RunLog {
  readonly events: PassedChallenge[] = [];
  private origin: number | null = null;
  private samples: EngineSample[] = [];
  private stride = 1;
  private frameNo = 0;
  private readonly trackEvents: TrackEvent[] = [];
  private trackEventsDropped = 0;

  constructor(private readonly maxSamples: number) {}

  /** True once the recording runs. No move counts before that. */
  get hasBegun(): boolean {
    return this.origin !== null;
  }

  begin(origin: number): void {
    Object.assign(this, {origin, samples: [], stride: 1, frameNo: 0});
  }

  msSinceStart(t: number): number {
    return this.origin === null ? 0 : t - this.origin;
  }

  addTrackEvent(t: number, change: {from: number; to: number}): void {
    if (this.trackEvents.length < MAX_TRACK_EVENTS)
      this.trackEvents.push({t: this.msSinceStart(t), ...change});
    else this.trackEventsDropped += 1;
  }

  /** Adds a frame. As a check gets longer, only every second frame is kept, then every fourth, and so on. */
  addSample(t: number, face: FaceObservation | null, faces: number): void {
    if (this.origin === null || t < this.origin) return;
    this.frameNo += 1;
    if ((this.frameNo - 1) % this.stride !== 0) return;
    this.samples.push({
      t: Math.round(this.msSinceStart(t)),
      yaw: roundIfKnown(roundToTenths, face?.yaw),
      pitch: roundIfKnown(roundToTenths, face?.pitch),
      roll: roundIfKnown(roundToTenths, face?.roll),
      leftEye: roundIfKnown(roundToHundredths, face?.leftEyeOpen),
      rightEye: roundIfKnown(roundToHundredths, face?.rightEyeOpen),
      box: face && (boxOf(face).map(Math.round) as Box),
      trackingId: face?.trackingId ?? null,
      faces,
    });
    if (this.samples.length < this.maxSamples) return;
    this.samples = this.samples.filter((_, i) => i % 2 === 0);
    this.stride *= 2;
  }

  contents(): Pick<EngineLog, 'events' | 'samples' | 'samplesStride' | 'trackEvents' | 'trackEventsDropped'> {
    const {events, samples, stride: samplesStride, trackEvents, trackEventsDropped} = this;
    return {events, samples, samplesStride, trackEvents, trackEventsDropped};
  }
}
