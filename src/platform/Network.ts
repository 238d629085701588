/** Calls the listener each time the phone is back online. Returns a function that stops this. */
export function onBackOnline(listener: () => void): () => void {
  const onOnline = () => listener();
  window.addEventListener('online', onOnline);
  return () => window.removeEventListener('online', onOnline);
}

/** What Chrome tells about the connection. Other browsers tell nothing. On a new connection, Chrome only guesses. */
interface Connection {
  /** In Mbit/s. */
  downlink?: number;
  saveData?: boolean;
}

const connection = () => (navigator as {connection?: Connection}).connection ?? {};

/** Smaller files, and responses saying that a file hasn't changed, tell nothing about the speed. */
const MIN_BYTES = 10_000;

/** How fast the app's first files came, in Mbit/s. Undefined if the phone had them already, or if the browser hides it. */
function speedOfFirstFiles(): number | undefined {
  const [page] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  // Firefox can be set to tell no times, as a protection against tracking.
  if (!page) return undefined;
  // Zero as long as the first script runs.
  const firstFilesEnd = page.domContentLoadedEventStart || Infinity;
  const files = (performance.getEntriesByType('resource') as PerformanceResourceTiming[]).filter(
    ({startTime, transferSize}) => startTime < firstFilesEnd && transferSize >= MIN_BYTES,
  );
  if (!files.length) return undefined;
  const start = Math.min(...files.map(({responseStart}) => responseStart));
  const end = Math.max(...files.map(({responseEnd}) => responseEnd));
  return files.reduce((bits, {transferSize}) => bits + transferSize * 8, 0) / (end - start) / 1000;
}

const WEAK_MBITS = 0.25;
/**
 * This long after the start, Chrome has measured the connection. What the first files told may be wrong by then: the
 * member may have gone from a weak connection to a good one.
 */
const GUESSES_UNTIL_MS = 10 * 60_000;

/** True when the connection is known to be so slow that the servers' answers would wait behind large files for too long. */
export function isConnectionWeak(): boolean {
  const {downlink} = connection();
  if (downlink !== undefined && performance.now() > GUESSES_UNTIL_MS) return downlink < WEAK_MBITS;
  return Math.min(downlink ?? 1, speedOfFirstFiles() ?? 1) < WEAK_MBITS;
}

/**
 * False on a new phone with a weak connection. Anything that loads in advance would be in front of the response to the
 * sign-in there, and take longer than the app waits for it.
 */
export const canLoadBeforeSignIn = () => Boolean(navigator.serviceWorker?.controller) || !isConnectionWeak();

/** True when large files may load before they are needed. Members can tell their browser to save data. */
export const canPreload = () => !connection().saveData && !isConnectionWeak();
