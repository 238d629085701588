import {tr} from '../../i18n';
import {backoffDelay} from '../../platform/backoff';
import {withLock} from '../../platform/Locks';
import {isFinalRefusal} from '../api/finalRefusal';
import {now, nowIso} from '../clock';
import {sessionNumber} from '../session/session';
import {signedInMemberId} from '../session/signedInMemberId';
import {featureParts} from '../shell/featureParts';
import {stationSignerActive} from '../signing/appKey';
import {settleDependents} from './dependents';
import {filesPresent} from './jobFiles';
import {nextToTry, remainingWait} from './nextJob';
import {
  isUnsent,
  patchJob,
  type QueueEntries,
  type QueueEntry,
  type QueueJob,
  refuse,
  waitsForParent,
} from './QueueJob';
import {markFailed, markReceived, sendJob} from './sendJob';
import {isItsTurn} from './sequence';
import {allEntries, changeEntry, changeQueue} from './storedQueue';
import './texts';

const PAUSE_START_MS = 1000;
const PAUSE_MAX_MS = 300_000;

const waitsFor = (ahead: QueueJob, {id, after, sequence}: QueueJob) =>
  after?.jobId === ahead.id || (sequence !== undefined && sequence === ahead.sequence && id !== ahead.id);

/** Creates a lane, which sends the jobs that `takes` accepts, one at a time. */
export function createLane(
  name: string,
  takes: (entry: QueueEntry) => boolean,
  {onTried, onEnd}: {onTried: () => void; onEnd: () => void},
) {
  let run: Promise<void> | null = null;
  let mustLookAgain = false;
  /** How many sends have failed in a row. */
  let failures = 0;
  /** By `performance.now()`, because nobody can set that clock back. */
  let pausedUntil = 0;
  /** Counts the reasons to try again at once, such as being back online. */
  let retryReasons = 0;

  async function sendAllDue() {
    while (mustLookAgain) {
      mustLookAgain = false;
      // A lock for each job, not for the whole run, so that another window gets its turn in between.
      while (pausedUntil <= performance.now() && (await withLock(`quillmere.queue.${name}`, sendNext)));
    }
  }

  async function sendNext(): Promise<boolean> {
    await changeQueue(entries => settleDependents(entries.map(resetIfInterrupted)));
    const session = sessionNumber();
    const next = nextToTry(sendable(), now());
    if (next) await attempt(next, session);
    return next !== null;
  }

  /** Resets a job left as "sending": only the window with the lane's lock sends, so the page that sent it was closed. */
  const resetIfInterrupted = (entry: QueueEntry): QueueEntry =>
    entry.job.status === 'sending' && takes(entry)
      ? {...patchJob(entry, {status: entry.job.attempts > 1 ? 'failed' : 'saved'}), nextAt: 0}
      : entry;

  function sendable(): QueueEntries {
    const memberId = signedInMemberId();
    if (!memberId) return [];
    const entries = allEntries();
    return entries.filter(
      entry =>
        entry.userId === memberId &&
        isUnsent(entry) &&
        !waitsForParent(entry) &&
        isItsTurn(entry, entries) &&
        // The station's key would sign the officer's own job, and the server would refuse that for good.
        !(entry.job.signed && stationSignerActive()) &&
        takes(entry),
    );
  }

  async function attempt({job}: QueueEntry, session: number) {
    if (!(await filesPresent(job.files))) {
      await changeEntry(job.id, entry => refuse(entry, tr('queue.fileLost')));
      return;
    }
    const sending = await changeEntry(job.id, entry =>
      patchJob(entry, {
        status: 'sending',
        attempts: entry.job.attempts + 1,
        lastAttemptAt: nowIso(),
      }),
    );
    // The member has deleted the job meanwhile.
    if (!sending) return;
    const reasonsBefore = retryReasons;
    try {
      const answer = await featureParts.checkAnswer(sending.job, await sendJob(sending, session));
      failures = 0;
      await changeEntry(job.id, entry => markReceived(entry, answer));
    } catch (error) {
      // The phone may have come back online while this try still hung on the dead connection.
      const isOutdated = reasonsBefore !== retryReasons;
      if (isFinalRefusal(error)) failures = 0;
      else if (!isOutdated) pause();
      await changeEntry(job.id, entry => {
        const failed = markFailed(entry, error);
        return isOutdated ? {...failed, nextAt: 0} : failed;
      });
    }
    // Jobs that waited for this one may be in another lane.
    if (allEntries().some(entry => waitsFor(job, entry.job))) onTried();
  }

  /** Pauses the lane: if one job doesn't get through, the others wouldn't either. */
  function pause() {
    failures += 1;
    pausedUntil = performance.now() + backoffDelay(failures, PAUSE_START_MS, PAUSE_MAX_MS);
  }

  return {
    /** The current run, or null. */
    currentRun: () => run,

    /** Sends all jobs that are due. Called during a run, it makes that run look for jobs once more. */
    start() {
      mustLookAgain = true;
      run ??= sendAllDue()
        .catch(() => {})
        .finally(() => {
          run = null;
          onEnd();
        });
    },

    endPause(why: 'saved' | 'woken') {
      // A newly saved job is no reason to retry a video, because each try uploads the whole video at the member's cost.
      if (why === 'woken' || name !== 'videos') retryReasons += 1;
      pausedUntil = 0;
    },

    /** Returns how long until a job may be due, or null if none is waiting. */
    msUntilNextJob(): number | null {
      const waits = sendable().map(entry => remainingWait(entry, now()));
      return waits.length ? Math.max(Math.min(...waits), pausedUntil - performance.now()) : null;
    },
  };
}
