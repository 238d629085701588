import {createLane} from './lane';
import {isUnsent, type QueueEntry} from './QueueJob';
import {hasReadStorage} from './queueStorage';
import {changeQueue} from './storedQueue';

const RETRY_READING_MS = 5000;
/** A photo is at most this large: at 240 kbit/s, shared with a video, it takes less than two minutes. */
const PHOTO_BYTES = 1_500_000;

const laneNameOf = ({bytes = 0}: QueueEntry) =>
  bytes === 0 ? 'reports' : bytes <= PHOTO_BYTES ? 'photos' : 'videos';

let wakeTimer: ReturnType<typeof setTimeout> | undefined;

const callbacks = {onTried: startLanes, onEnd: planNextRun};
/** Lanes send in parallel: on a weak connection files take minutes, and reports must not wait for them. */
const lanes = ['reports', 'photos', 'videos'].map(name =>
  createLane(name, entry => laneNameOf(entry) === name, callbacks),
);

/** Starts all lanes, because one may have received the response for which a job in another waits. */
function startLanes() {
  for (const lane of lanes) lane.start();
}

/** Sends all jobs that are due, and resolves when each has been tried. */
export async function runWorker(): Promise<void> {
  startLanes();
  while (lanes.some(lane => lane.currentRun())) await Promise.all(lanes.map(lane => lane.currentRun()));
}

function planNextRun() {
  clearTimeout(wakeTimer);
  const waits = lanes
    .filter(lane => !lane.currentRun())
    .map(lane => lane.msUntilNextJob())
    .filter(wait => wait !== null);
  if (!hasReadStorage()) waits.push(RETRY_READING_MS);
  if (waits.length) wakeTimer = setTimeout(startLanes, Math.min(...waits));
}

/** Makes every waiting job due at once, for instance when the network is back. */
export async function wakeAll() {
  await changeQueue(entries =>
    entries.map(entry => (isUnsent(entry) && entry.nextAt ? {...entry, nextAt: 0} : entry)),
  );
  return tryNow('woken');
}

/** Ends the pause of every lane. A newly saved job may get through where others failed a minute ago. */
export function tryNow(why: 'saved' | 'woken'): Promise<void> {
  for (const lane of lanes) lane.endPause(why);
  return runWorker();
}
