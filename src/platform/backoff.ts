/** Spreads a wait a little, so that phones which lost the line together don't all come back together. */
export const jittered = (delayMs: number) => Math.round(delayMs * (0.8 + Math.random() * 0.4));

/** The wait after failure number `failures`: it doubles each time, up to a limit. */
export const growingDelay = (failures: number, startMs: number, maxMs: number) =>
  jittered(Math.min(maxMs, startMs * 2 ** (failures - 1)));

const FIRST_REST_MS = 500;
const LONGEST_REST_MS = 10_000;

/** How long nobody looks at a camera's picture after so many looks in a row that nothing could judge. */
export const restAfter = (failures: number) =>
  failures > 0 ? growingDelay(failures, FIRST_REST_MS, LONGEST_REST_MS) : 0;
