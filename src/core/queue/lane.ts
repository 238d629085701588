import {growingDelay} from '../../platform/backoff';
import {withLock} from '../../platform/Locks';
import {isFinalRefusal} from '../api/finalRefusal';
import {now, nowIso} from '../clock';
import {sessionNumber} from '../session/session';
import {signedInMember} from '../session/signedInMember';
import {featureParts} from '../shell/featureParts';
import {stationSignerActive} from '../signing/appKey';
import {settleDependents} from './dependents';
import {filesPresent} from './jobFiles';
import {
  isUnsent,
  type QueueEntries,
  type QueueEntry,
  type QueueJob,
  refuse,
  waitsForParent,
  withJob,
} from './QueueJob';
import {notReceived, received, sendJob} from './sendJob';
import {isItsTurn} from './sequence';
import {changeEntry, changeQueue, heldEntries} from './storedQueue';
import {nextToTry, waitOf} from './turns';

const REST_START_MS = 1000;
const REST_MAX_MS = 300_000;

const waitsFor = (ahead: QueueJob, {id, after, sequence}: QueueJob) =>
  after?.jobId === ahead.id || (sequence !== undefined && sequence === ahead.sequence && id !== ahead.id);

/** One job after the other, of those that `takes` says are its own. */
export function createLane(
  name: string,
  takes: (entry: QueueEntry) => boolean,
  {onTried, onEnd}: {onTried: () => void; onEnd: () => void},
) {
  let run: Promise<void> | null = null;
  let lookAgain = false;
  /** Sends in a row that didn't get through. */
  let failures = 0;
  /** By the page's own clock, which nobody can set. */
  let restsUntil = 0;
  /** Rises with each reason to try at once. */
  let chances = 0;

  async function sendAllDue() {
    while (lookAgain) {
      lookAgain = false;
      // The lock is taken anew for each job: only one window sends, and another member's window gets its turn.
      while (restsUntil <= performance.now() && (await withLock(`quillmere.queue.${name}`, sendNext)));
    }
  }

  async function sendNext(): Promise<boolean> {
    await changeQueue(entries => settleDependents(entries.map(afterCutShort)));
    const session = sessionNumber();
    const next = nextToTry(sendable(), now());
    if (next) await attempt(next, session);
    return next !== null;
  }

  /** Only the holder of the lane's lock sends its jobs, so one that is "sending" was cut short by the end of its page. */
  const afterCutShort = (entry: QueueEntry): QueueEntry =>
    entry.job.status === 'sending' && takes(entry)
      ? {...withJob(entry, {status: entry.job.attempts > 1 ? 'failed' : 'saved'}), nextAt: 0}
      : entry;

  function sendable(): QueueEntries {
    const memberId = signedInMember();
    if (!memberId) return [];
    const entries = heldEntries();
    return entries.filter(
      entry =>
        entry.userId === memberId &&
        isUnsent(entry) &&
        !waitsForParent(entry) &&
        isItsTurn(entry, entries) &&
        // A station's key would sign an officer's own work, and the server refuse it for good.
        !(entry.job.signed && stationSignerActive()) &&
        takes(entry),
    );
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
        lastAttemptAt: nowIso(),
      }),
    );
    // Discarded in the meantime.
    if (!sending) return;
    const chance = chances;
    try {
      const answer = await featureParts.checkAnswer(sending.job, await sendJob(sending, session));
      failures = 0;
      await changeEntry(job.id, entry => received(entry, answer));
    } catch (error) {
      // The line may have come back while this try still hung on the old one.
      const isOutdated = chance !== chances;
      if (isFinalRefusal(error)) failures = 0;
      else if (!isOutdated) rest();
      await changeEntry(job.id, entry => {
        const failed = notReceived(entry, error);
        return isOutdated ? {...failed, nextAt: 0} : failed;
      });
    }
    // What this has held up may lie in another lane.
    if (heldEntries().some(entry => waitsFor(job, entry.job))) onTried();
  }

  /** When one job doesn't get through, the others wouldn't either. */
  function rest() {
    failures += 1;
    restsUntil = performance.now() + growingDelay(failures, REST_START_MS, REST_MAX_MS);
  }

  return {
    /** The run under way, if there is one. */
    underWay: () => run,

    /** Sends all that is due. A call during a run makes it look once more. */
    start() {
      lookAgain = true;
      run ??= sendAllDue()
        .catch(() => {})
        .finally(() => {
          run = null;
          onEnd();
        });
    },

    endRest(why: 'saved' | 'woken') {
      // That something was saved is no reason to send a video again: each try costs the member its whole size.
      if (why === 'woken' || name !== 'videos') chances += 1;
      restsUntil = 0;
    },

    /** How long until there may be something to send; nothing when nothing waits. */
    nextIn(): number | null {
      const waits = sendable().map(entry => waitOf(entry, now()));
      return waits.length ? Math.max(Math.min(...waits), restsUntil - performance.now()) : null;
    },
  };
}
