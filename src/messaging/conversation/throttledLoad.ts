/**
 * Limits loads that other members cause: one at a time, with a pause after each. If `request` is called meanwhile, one
 * more load follows, so that the last change is seen too.
 */
export function throttledLoad(load: () => Promise<unknown>, everyMs: number) {
  let isRunning = false;
  let isWanted = false;
  let timer: ReturnType<typeof setTimeout> | undefined;

  async function run() {
    isWanted = false;
    isRunning = true;
    await load().catch(() => {});
    timer = setTimeout(() => {
      isRunning = false;
      if (isWanted) void run();
    }, everyMs);
  }
  return {
    /** Loads within `withinMs`, at a random moment, so that thousands of phones don't load at once. */
    request(withinMs = 0) {
      isWanted = true;
      if (isRunning) return;
      isRunning = true;
      timer = setTimeout(run, Math.random() * withinMs);
    },
    stop() {
      clearTimeout(timer);
      isRunning = false;
      isWanted = false;
    },
  };
}
