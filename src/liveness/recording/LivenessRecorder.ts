import {now} from '../../core/clock';
import {withTimeout} from '../../core/withTimeout';
import {CameraError, type CameraHandle, type VideoFormat} from '../../platform/camera';
import {epochFromMono} from '../clock';

export const VIDEO_FORMAT: VideoFormat = {width: 1280, height: 720, frameRate: 30};
/** Megabits a second: half a minute stays below six megabytes. */
export const VIDEO_MBPS = 1.5;

const MAX_STOP_MS = 6000;
const MAX_CANCEL_MS = 3000;

export interface RecordingResult {
  path: string;
  durationMs: number | null;
}

interface Running {
  isCancelled: boolean;
  ended: Promise<RecordingResult | null>;
  end: (result: RecordingResult | null) => void;
}

const codeOf = (error: unknown) =>
  error instanceof CameraError ? error.code : (error instanceof Error && error.message) || 'capture/unknown';

/** Records the whole check, with sound. One recording at a time. */
export class LivenessRecorder {
  /** In milliseconds since 1970. */
  startedAt: number | null = null;
  stoppedAt: number | null = null;
  /** The start on the clock of `nowMs`. */
  startedMono: number | null = null;
  lastError: string | null = null;
  private active: Running | null = null;
  private cancelling: Promise<unknown> | null = null;

  constructor(
    private readonly getCamera: () => CameraHandle | null,
    private readonly onError?: (code: string, message: string) => void,
  ) {}

  get isRecording(): boolean {
    return this.active !== null;
  }

  async start(): Promise<boolean> {
    if (this.active) await this.cancel();
    await this.cancelling;
    this.lastError = null;
    const camera = this.getCamera();
    if (!camera) return false;
    let resolveEnded: Running['end'] = () => {};
    const ended = new Promise<RecordingResult | null>(resolve => {
      resolveEnded = resolve;
    });
    const running: Running = {
      isCancelled: false,
      ended,
      end: result => {
        if (this.active === running) this.active = null;
        resolveEnded(result);
      },
    };
    this.active = running;
    this.stoppedAt = null;
    try {
      this.startedMono = await camera.startRecording({
        sound: true,
        videoBitRate: VIDEO_MBPS,
        onFinished: ({path, duration}) =>
          running.end({path, durationMs: Number.isFinite(duration) ? Math.round(duration * 1000) : null}),
        onError: error => {
          if (!running.isCancelled) {
            this.lastError = codeOf(error);
            this.onError?.(this.lastError, error.message || 'The recording stopped.');
          }
          running.end(null);
        },
      });
    } catch (error) {
      this.lastError = codeOf(error);
      running.end(null);
      return false;
    }
    this.startedAt = Math.round(epochFromMono(this.startedMono));
    return true;
  }

  /** Stops the recording and returns its file; null if there is none in time. */
  async stop(longestMs = MAX_STOP_MS): Promise<RecordingResult | null> {
    const running = this.active;
    if (!running) return null;
    this.stoppedAt = now();
    this.getCamera()
      ?.stopRecording()
      .catch(() => {});
    const result = await withTimeout(longestMs, running.ended, null);
    if (this.active === running) this.active = null;
    return result;
  }

  /** Ends the recording without a file. */
  async cancel(longestMs = MAX_CANCEL_MS): Promise<void> {
    const running = this.active;
    if (!running) {
      await this.cancelling;
      return;
    }
    running.isCancelled = true;
    const cancelling = withTimeout(longestMs, running.ended, null);
    this.cancelling = cancelling;
    this.getCamera()
      ?.cancelRecording()
      .catch(() => {});
    await cancelling;
    if (this.active === running) this.active = null;
    if (this.cancelling === cancelling) this.cancelling = null;
  }
}
