import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {enqueue, listJobs} from '../../core/queue/jobQueue';
import {asRecord} from '../../core/readers';
import {currentOwner} from '../../core/session/WorkOwner';
import {delegateIdOf, normaliseDoorCode} from '../passCodes';
import {letInHere, markScansSeen, otherUnsettledScans, scanFieldsFor} from './doorMemory';
import {type AccreditAnswer, doorPath, readAccreditAnswer} from './records';

export const ACCREDIT_JOB = 'ev.accredit';
/** If the server hasn't answered by then, the scan is saved, so that the delegate needn't wait longer. */
const SCAN_TIMEOUT_MS = 6000;

/** A scanned pass, or a door code as typed. */
export type Scan = {token: string} | {code: string};

export interface PassAnswer extends AccreditAnswer {
  /** The pass that the answer is about, as the delegate's id, as `code:` and the door code, or as both. */
  passes: string[];
}

/** The outcomes after which the person is inside. */
const LET_IN_OUTCOMES = ['ACCREDITED', 'DUPLICATE', 'SAVED'];

/** Returns an answer by the phone itself, without the server. */
const localAnswer = (outcome: string, message: string, ...passes: string[]): PassAnswer => ({
  outcome,
  message,
  delegate: null,
  passes,
});

const isSameDelegate = (one: AccreditAnswer['delegate'], other: AccreditAnswer['delegate']) =>
  one !== null && one.name === other?.name && one.label === other.label;

/** True if the server hasn't judged the scan: no response came, or only a passing failure such as a 503. */
export function isOfflineError(failure: unknown) {
  const {statusCode, status} = asRecord(failure);
  const code = Number(statusCode ?? status ?? 0);
  return code === 0 || code === 408 || code === 429 || code >= 500;
}

const askServer = async (path: string, fields: object) =>
  readAccreditAnswer(rejectEmpty(await apiClient.call('POST', path, fields, {timeoutMs: SCAN_TIMEOUT_MS})));

/**
 * Returns what to show instead of the server's "Already in", or null. If a scan takes long, the officer may type the
 * pass's code meanwhile. The server answers "Already in" to the code, because it has counted the scan. But nobody has
 * seen the answer to that scan, and the delegate is still outside. The phone can't tell whose code was typed. So it
 * sends all scans without a final answer again, and the server repeats its first answer to each.
 */
async function answerToEarlierScan(
  path: string,
  eventId: string,
  pass: string,
  answer: AccreditAnswer,
  startedAt: number,
): Promise<PassAnswer | null> {
  const scans = await otherUnsettledScans(eventId, pass, startedAt);
  const firstAnswers = await Promise.all(scans.map(({fields}) => askServer(path, fields)));
  const index = firstAnswers.findIndex(
    ({outcome, delegate}) => outcome === 'ACCREDITED' && isSameDelegate(delegate, answer.delegate),
  );
  const scan = scans[index];
  if (!scan) return null;
  // If the officer had already read "Saved on phone" for that scan, the delegate may have gone in after it.
  return scan.seen && scan.seen.at < startedAt
    ? {...answer, message: 'Your saved scan of this pass has counted. It lets in one person.', passes: [pass]}
    : {...firstAnswers[index]!, passes: [pass, scan.pass]};
}

/** The scans being checked now. If the camera reads a pass twice, the second scan gets the answer to the first. */
// biome-ignore lint/plugin/heldInMemory: a pass gets one answer, whichever officer holds the door's phone.
const checksUnderWay = new Map<string, Promise<PassAnswer>>();

/**
 * Asks whether a delegate may come in. Without signal the scan is saved and sent later. The caller must call
 * `markAnswerSeen` once the officer sees the answer.
 */
export async function accredit(
  orgId: string,
  eventId: string,
  scan: Scan,
  label = 'Delegate pass',
): Promise<PassAnswer> {
  const owner = currentOwner();
  const code = 'code' in scan ? normaliseDoorCode(scan.code) : null;
  const pass = 'token' in scan ? delegateIdOf(scan.token) : code && `code:${code}`;
  if (!pass) return localAnswer('INVALID', 'Not a valid pass for this event.');
  const delegate = await letInHere(eventId, pass);
  if (delegate !== undefined) {
    const message = 'This phone already let this pass in. Do not let them in again.';
    // The camera may have read the last person's pass again. Without the name, the officer would turn the next one away.
    return {...localAnswer('SEEN_HERE', message, pass), delegate};
  }

  const check = async () => {
    const path = `${doorPath(orgId, eventId)}/accredit`;
    const startedAt = performance.now();
    const fields = await scanFieldsFor(eventId, pass, 'token' in scan ? {token: scan.token} : {code: code!});
    try {
      const answer = await askServer(path, fields);
      const firstAnswer =
        answer.outcome === 'DUPLICATE' && (await answerToEarlierScan(path, eventId, pass, answer, startedAt));
      return firstAnswer || {...answer, passes: [pass]};
    } catch (failure) {
      if (!isOfflineError(failure)) throw failure;
    }
    const isSaved = listJobs(ACCREDIT_JOB).some(job => job.fields.clientScanId === fields.clientScanId);
    try {
      if (!isSaved) {
        const saved = {...fields, offline: true, scannedAt: nowIso()};
        const job = {
          kind: ACCREDIT_JOB,
          method: 'POST',
          path,
          signed: false,
          label,
          meta: {eventId},
        } as const;
        await enqueue({...job, fields: saved}, owner, {mustStore: true});
      }
    } catch {
      const message = 'No signal, and this phone has no room to save the scan. Make room, then scan again.';
      return localAnswer('NOT_SAVED', message, pass);
    }
    const message = 'No signal. The scan is saved on this phone and checked when it is sent.';
    return localAnswer('SAVED', message, pass);
  };

  const key = `${eventId} ${pass}`;
  const answer = checksUnderWay.get(key) ?? check().finally(() => checksUnderWay.delete(key));
  checksUnderWay.set(key, answer);
  return answer;
}

/** Notes that an officer has seen the answer. Until then the same pass gets the same answer again. */
export async function markAnswerSeen(eventId: string, answer: PassAnswer) {
  const {passes, outcome} = answer;
  if (passes.length === 0 || outcome === 'NOT_SAVED') return;
  await markScansSeen(eventId, answer, LET_IN_OUTCOMES.includes(outcome), outcome === 'SAVED');
}
