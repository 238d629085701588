import {withLock} from '../../platform/Locks';
import {sessionNumber} from '../session/session';
import {signedInMember} from '../session/signedInMember';
import {settleDependents} from './dependents';
import {filesPresent} from './jobFiles';
import {isUnsent, type QueueEntries, type QueueEntry, refuse, waitsForParent, withJob} from './QueueJob';
import {hasBeenRead} from './queueStorage';
import {notReceived, received, sendJob} from './sendJob';
import {changeEntry, changeQueue, heldEntries} from './storedQueue';

const READ_AGAIN_MS = 5000;

let run: Promise<void> | null = null;
let lookAgain = false;
let wakeTimer: ReturnType<typeof setTimeout> | undefined;

/** Sends everything that is due, one job after the other. A call during a run makes it look once more. */
export function runWorker(): Promise<void> {
  lookAgain = true;
  run ??= sendAllDue()
    .catch(() => {})
    .finally(() => {
      run = null;
      planNextRun();
    });
  return run;
}

async function sendAllDue() {
  while (lookAgain) {
    lookAgain = false;
    // The lock is taken anew for each job: only one window sends, and another member's window gets its turn.
    while (await withLock('quillmere.queue.worker', sendNext));
  }
}

async function sendNext(): Promise<boolean> {
  await changeQueue(entries => settleDependents(entries.map(afterCutShort)));
  const session = sessionNumber();
  const now = Date.now();
  const next = sendableBy(signedInMember())
    .filter(entry => entry.nextAt <= now)
    .reduce<QueueEntry | null>(
      (oldest, entry) => (oldest && oldest.job.createdAt <= entry.job.createdAt ? oldest : entry),
      null,
    );
  if (next) await attempt(next, session);
  return next !== null;
}

/** Only the holder of the worker's lock sends, so whatever else is "sending" was cut short by the end of its page. */
const afterCutShort = (entry: QueueEntry): QueueEntry =>
  entry.job.status === 'sending'
    ? {...withJob(entry, {status: entry.job.attempts > 1 ? 'failed' : 'saved'}), nextAt: 0}
    : entry;

function sendableBy(userId: string | null): QueueEntries {
  if (!userId) return [];
  return heldEntries().filter(entry => entry.userId === userId && isUnsent(entry) && !waitsForParent(entry));
}

async function attempt({job}: QueueEntry, session: number) {
  if (!(await filesPresent(job.files))) {
    const lost = 'The photo or file was lost on this phone. Please take it again.';
    await changeEntry(job.id, entry => refuse(entry, lost));
    return;
  }
  const sending = await changeEntry(job.id, entry =>
    withJob(entry, {
      status: 'sending',
      attempts: entry.job.attempts + 1,
      lastAttemptAt: new Date().toISOString(),
    }),
  );
  // Discarded in the meantime.
  if (!sending) return;
  const outcome = await sendJob(sending, session).then(
    answer => (entry: QueueEntry) => received(entry, answer),
    error => (entry: QueueEntry) => notReceived(entry, error),
  );
  await changeEntry(job.id, outcome);
}

function planNextRun() {
  clearTimeout(wakeTimer);
  const times = sendableBy(signedInMember()).map(entry => entry.nextAt);
  if (!hasBeenRead()) times.push(Date.now() + READ_AGAIN_MS);
  if (times.length) wakeTimer = setTimeout(runWorker, Math.max(0, Math.min(...times) - Date.now()));
}

/** Makes every waiting job due at once, for instance when the network is back. */
export async function wakeAll() {
  await changeQueue(entries =>
    entries.map(entry => (isUnsent(entry) && entry.nextAt ? {...entry, nextAt: 0} : entry)),
  );
  return runWorker();
}
