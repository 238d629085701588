import {onTestFinished, vi} from 'vitest';

/** Makes pages that couldn't load retry almost immediately. Returns how long each retry would have waited. */
export function quickRetries() {
  const waits: number[] = [];
  const {setTimeout: realSetTimeout} = globalThis;
  // With this random number, retries wait exactly 22 seconds, then 44, 88 and so on.
  const random = vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const timer = vi.spyOn(globalThis, 'setTimeout').mockImplementation(((run: () => void, ms = 0) => {
    const isRetry = ms > 0 && ms % 22_000 === 0;
    if (isRetry) waits.push(ms);
    return realSetTimeout(run, isRetry ? 200 : ms);
  }) as typeof setTimeout);
  onTestFinished(() => {
    random.mockRestore();
    timer.mockRestore();
  });
  return waits;
}
