import {growingDelay} from '../../platform/backoff';

const FIRST_MS = 500;
const LONGEST_MS = 10_000;

/** How long nobody looks at the preview after so many looks in a row that nothing could judge. */
export const restAfter = (failures: number) =>
  failures > 0 ? growingDelay(failures, FIRST_MS, LONGEST_MS) : 0;
