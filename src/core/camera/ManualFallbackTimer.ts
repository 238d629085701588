const MAX_MS = 20_000;

/**
 * Calls `onEnd` if the live check hasn't accepted a card or face for 20 seconds. Even a genuine one may never pass, so
 * the member may then take the photo herself: the server checks it anyway.
 */
export class ManualFallbackTimer {
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onEnd: () => void) {}

  /** Call this with each frame. The first call starts the timer. */
  begin(): void {
    this.timer ??= setTimeout(this.onEnd, MAX_MS);
  }

  /** Call this after some progress, to restart the timer. */
  restart(): void {
    this.stop();
    this.begin();
  }

  /** Call this when no more frames are checked. */
  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
