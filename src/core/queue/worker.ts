import {createLane} from './lane';
import {isUnsent, type QueueEntry} from './QueueJob';
import {hasBeenRead} from './queueStorage';
import {changeQueue} from './storedQueue';

const READ_AGAIN_MS = 5000;
/** What a line of 240 kbit/s carries in less than two minutes while a video shares it. */
const PHOTO_BYTES = 1_500_000;

const kindOf = ({bytes = 0}: QueueEntry) =>
  bytes === 0 ? 'reports' : bytes <= PHOTO_BYTES ? 'photos' : 'videos';

let wakeTimer: ReturnType<typeof setTimeout> | undefined;

const watched = {onTried: startLanes, onEnd: planNextRun};
/** Files take minutes on a weak line. They go out beside the reports, which don't wait for them. */
const lanes = ['reports', 'photos', 'videos'].map(kind =>
  createLane(kind, entry => kindOf(entry) === kind, watched),
);

/** All of them: one may have received what a job in another waits for. */
function startLanes() {
  for (const lane of lanes) lane.start();
}

/** Sends everything that is due, and ends when that has been tried. */
export async function runWorker(): Promise<void> {
  startLanes();
  while (lanes.some(lane => lane.underWay())) await Promise.all(lanes.map(lane => lane.underWay()));
}

function planNextRun() {
  clearTimeout(wakeTimer);
  const waits = lanes
    .filter(lane => !lane.underWay())
    .map(lane => lane.nextIn())
    .filter(wait => wait !== null);
  if (!hasBeenRead()) waits.push(READ_AGAIN_MS);
  if (waits.length) wakeTimer = setTimeout(startLanes, Math.min(...waits));
}

/** Makes every waiting job due at once, for instance when the network is back. */
export async function wakeAll() {
  await changeQueue(entries =>
    entries.map(entry => (isUnsent(entry) && entry.nextAt ? {...entry, nextAt: 0} : entry)),
  );
  return tryNow('woken');
}

/** Also for what has just been saved: it may get through where others didn't a minute ago. */
export function tryNow(why: 'saved' | 'woken'): Promise<void> {
  for (const lane of lanes) lane.endRest(why);
  return runWorker();
}
