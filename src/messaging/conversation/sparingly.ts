/**
 * For loads that others cause: one at a time, and a while after the one before. However often it's asked for
 * meanwhile, it runs once more, so that the last change is seen too.
 */
export function sparingly(load: () => Promise<unknown>, everyMs: number) {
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
    /** Where thousands are told at once, each waits for a random part of this time. */
    ask(withinMs = 0) {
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
