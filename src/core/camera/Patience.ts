const REFUSED_AFTER_MS = 20_000;

/**
 * A genuine card or face may never please who looks at it. After so long the member gets a way of her own; the server
 * decides anyway.
 */
export class Patience {
  private timer: ReturnType<typeof setTimeout> | undefined;

  constructor(
    private readonly onEnd: () => void,
    private readonly longestMs = REFUSED_AFTER_MS,
  ) {}

  /** Told with each look; the first one counts. */
  begin(): void {
    this.timer ??= setTimeout(this.onEnd, this.longestMs);
  }

  /** There was some progress, or nobody looks any more. */
  renew(): void {
    clearTimeout(this.timer);
    this.timer = undefined;
  }
}
