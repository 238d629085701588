/** Varies a delay a little, so that phones that lost the connection together don't all retry at the same moment. */
export const jittered = (delayMs: number) => Math.round(delayMs * (0.8 + Math.random() * 0.4));

/** Returns the delay after failure number `failures`. It doubles each time, up to a limit. */
export const backoffDelay = (failures: number, startMs: number, maxMs: number) =>
  jittered(Math.min(maxMs, startMs * 2 ** (failures - 1)));

const FIRST_PAUSE_MS = 500;
const MAX_PAUSE_MS = 10_000;

/** Returns how long to pause the analysis of the camera's pictures after so many failures in a row. */
export const pauseAfterFailures = (failures: number) =>
  failures > 0 ? backoffDelay(failures, FIRST_PAUSE_MS, MAX_PAUSE_MS) : 0;

const FIRST_RETRY_MS = 4000;
const MAX_RETRY_MS = 5 * 60_000;

/** Does some work. If it fails, does it again after a while, until it succeeds or `isWanted` returns false. */
export async function retryWhile(isWanted: () => boolean, work: () => Promise<unknown>) {
  for (let failures = 1; isWanted(); failures++) {
    try {
      return await work();
    } catch {
      const waitMs = backoffDelay(failures, FIRST_RETRY_MS, MAX_RETRY_MS);
      await new Promise(resolve => setTimeout(resolve, waitMs));
    }
  }
}
