const LONGEST_MS = 20_000;

/**
 * A genuine card or face may never please who looks at it. After so long the member gets a way of her own; the server
 * decides anyway.
 */
export class Patience {
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly onEnd: () => void) {}

  /** Told with each look; the first one counts. */
  begin(): void {
    this.timer ??= setTimeout(this.onEnd, LONGEST_MS);
  }

  /** There was some progress. */
  beginAnew(): void {
    this.stop();
    this.begin();
  }

  /** Nobody looks any more. */
  stop(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
