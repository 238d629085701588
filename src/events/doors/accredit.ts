import {rejectEmpty} from '../../core/api/answers';
import {apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {enqueue, listJobs} from '../../core/queue/jobQueue';
import {asRecord} from '../../core/readers';
import {currentOwner} from '../../core/session/WorkOwner';
import {delegateIdOf, normaliseDoorCode} from '../passCodes';
import {answerWasSeen, openScansBeside, scanOf, wasLetInHere} from './doorMemory';
import {type AccreditAnswer, doorPath, readAccreditAnswer} from './records';

export const ACCREDIT_JOB = 'ev.accredit';
/** Nobody waits longer than this at a door: the scan is saved instead. */
const SCAN_TIMEOUT_MS = 6000;

/** A scanned pass, or a door code as typed. */
export type Scan = {token: string} | {code: string};

/** An answer, with the pass that it is about: its token, its door code, or both. */
export interface PassAnswer extends AccreditAnswer {
  passes: string[];
}

/** The outcomes after which the person is inside. */
const LET_IN = ['ACCREDITED', 'DUPLICATE', 'SAVED'];

const byPhone = (outcome: string, message: string, ...passes: string[]): PassAnswer => ({
  outcome,
  message,
  delegate: null,
  passes,
});

const isSameDelegate = (one: AccreditAnswer['delegate'], other: AccreditAnswer['delegate']) =>
  one !== null && one.name === other?.name && one.label === other.label;

/** True if no response came, or none that judges the scan. */
export function isOfflineError(failure: unknown) {
  const {statusCode, status} = asRecord(failure);
  const code = Number(statusCode ?? status ?? 0);
  return code === 0 || code === 408 || code === 429 || code >= 500;
}

const askServer = async (path: string, fields: object) =>
  readAccreditAnswer(rejectEmpty(await apiClient.call('POST', path, fields, {timeoutMs: SCAN_TIMEOUT_MS})));

/**
 * Returns the first answer to an earlier scan of the same person, if the officer hasn't seen it. When an answer takes
 * too long she types the pass's code instead, and "Already in" would turn away the person whom she is just letting in.
 * The phone can't tell whose a code is, so it sends all such scans again: the server repeats its first answers.
 */
async function answerToOwnScan(
  path: string,
  eventId: string,
  pass: string,
  answer: AccreditAnswer,
  startedAt: number,
): Promise<PassAnswer | null> {
  const scans = await openScansBeside(eventId, pass, startedAt);
  const firstAnswers = await Promise.all(scans.map(({fields}) => askServer(path, fields)));
  const at = firstAnswers.findIndex(
    ({outcome, delegate}) => outcome === 'ACCREDITED' && isSameDelegate(delegate, answer.delegate),
  );
  const scan = scans[at];
  if (!scan) return null;
  // If the officer has already read that the scan is saved, its delegate may have gone in.
  return scan.seen && scan.seen.at < startedAt
    ? {...answer, message: 'Your saved scan of this pass has counted. It lets in one person.', passes: [pass]}
    : {...firstAnswers[at]!, passes: [pass, scan.pass]};
}

/** Scans on their way. If the camera reads the same pass again, it gets the same answer. */
// biome-ignore lint/plugin/heldInMemory: a pass gets one answer, whichever officer holds the door's phone.
const underWay = new Map<string, Promise<PassAnswer>>();

/**
 * Asks whether a delegate may come in. Without signal the scan is saved and sent later. Whoever shows the answer
 * calls `showedAnswer`.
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
  if (!pass) return byPhone('INVALID', 'Not a valid pass for this event.');
  if (await wasLetInHere(eventId, pass)) {
    return byPhone('SEEN_HERE', 'This phone already let this pass in. Do not let them in again.', pass);
  }

  const ask = async () => {
    const path = `${doorPath(orgId, eventId)}/accredit`;
    const startedAt = performance.now();
    const fields = await scanOf(eventId, pass, 'token' in scan ? {token: scan.token} : {code: code!});
    try {
      const answer = await askServer(path, fields);
      const firstAnswer =
        answer.outcome === 'DUPLICATE' && (await answerToOwnScan(path, eventId, pass, answer, startedAt));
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
      return byPhone('NOT_SAVED', message, pass);
    }
    const message = 'No signal. The scan is saved on this phone and checked when it is sent.';
    return byPhone('SAVED', message, pass);
  };

  const name = `${eventId} ${pass}`;
  const answer = underWay.get(name) ?? ask().finally(() => underWay.delete(name));
  underWay.set(name, answer);
  return answer;
}

/** Notes that an officer has seen the answer. Until then the same pass gets the same answer again. */
export async function showedAnswer(eventId: string, {passes, outcome}: PassAnswer) {
  if (passes.length === 0 || outcome === 'NOT_SAVED') return;
  await answerWasSeen(eventId, passes, LET_IN.includes(outcome), outcome === 'SAVED');
}
