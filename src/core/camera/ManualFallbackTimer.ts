const MAX_MS = 20_000;

/**
 * Calls `onEnd` if the live check hasn't accepted a card or face for 20 seconds. Even a genuine one may never pass, so
 * the member may then take the photo herself: the server checks it anyway.
 */
export class ManualFallbackTimer {
  private timer: ReturnType<typeof setTimeout> | undefined;
  private begunAt = 0;
  private msLeft = MAX_MS;

  constructor(private readonly onEnd: () => void) {}

  /** Call this with each frame. The first call starts the timer, or continues it after a pause. */
  begin(): void {
    if (this.timer !== undefined) return;
    this.begunAt = Date.now();
    this.timer = setTimeout(this.onEnd, this.msLeft);
  }

  /** Call this after some progress, to restart the timer. */
  restart(): void {
    this.stop();
    this.begin();
  }

  /** Call this when no frames are checked for a while, for example because the help covers the camera. */
  pause(): void {
    if (this.timer === undefined) return;
    clearTimeout(this.timer);
    this.timer = undefined;
    this.msLeft -= Date.now() - this.begunAt;
  }

  /** Call this when no more frames are checked. */
  stop(): void {
    this.pause();
    this.msLeft = MAX_MS;
  }
}
