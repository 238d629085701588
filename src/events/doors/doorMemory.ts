import {asJson, asList, asRecord, asText, readFields, textOrNull} from '../../core/readers';
import {AsyncStorage} from '../../platform/AsyncStorage';
import type {AccreditAnswer} from './records';
import {newScanId} from './scanId';

const LET_IN_KEY = 'qm.events.seen.v1.';
const UNSEEN_SCANS_KEY = 'qm.events.asked.v1.';
const MAX_LET_IN = 20_000;

/** What the server receives for one scan. A delegate's pass is named by its token or its door code. */
interface ScanFields {
  token?: string;
  code?: string;
  clientScanId: string;
  deviceLabel: string;
}

/** A scan as it's sent to the server, again with the same id until an officer has seen the answer. */
interface SentScan {
  /** The delegate's id from the pass's token, or `code:` and the door code. */
  pass: string;
  fields: ScanFields;
  /** Set once an officer has seen the answer. `wasSaved` is true if that was only "Saved on phone". */
  seen?: {at: number; wasSaved: boolean};
}

/** What this phone remembers of one event's passes, whichever officer holds the phone. */
interface DoorMemory {
  /**
   * The passes whose holders are inside, as far as this phone knows, each with its delegate. Null if the server didn't
   * say who that is, or said so before the last restart.
   */
  letIn: Map<string, AccreditAnswer['delegate']>;
  /** All scans whose answer no officer has seen yet, and those that the last seen answer was about. */
  scans: SentScan[];
}

/** Reads a stored scan. One without its id is dropped, because the server would count it as a new scan. */
function readScan(stored: unknown): SentScan | [] {
  const {pass, fields} = asRecord(stored);
  const {clientScanId, deviceLabel, ...tokenOrCode} = readFields(fields, {
    token: textOrNull,
    code: textOrNull,
    clientScanId: textOrNull,
    deviceLabel: asText,
  });
  if (!asText(pass) || !clientScanId) return [];
  return {pass: asText(pass), fields: {...tokenOrCode, clientScanId, deviceLabel: deviceLabel ?? ''}};
}

// biome-ignore lint/plugin/heldInMemory: what this phone has let in counts for the next officer too.
const memories = new Map<string, Promise<DoorMemory>>();

const readStored = (key: string) => AsyncStorage.getItem(key).then(asJson, () => null);
// If the value can't be stored, it is still in memory until the app ends.
const store = (key: string, value: unknown) =>
  AsyncStorage.setItem(key, JSON.stringify(value)).catch(() => {});

async function readMemory(eventId: string): Promise<DoorMemory> {
  const [letIn, scans] = await Promise.all([
    readStored(LET_IN_KEY + eventId),
    readStored(UNSEEN_SCANS_KEY + eventId),
  ]);
  return {
    letIn: new Map(asList(letIn).map(pass => [asText(pass), null])),
    scans: asList(scans).flatMap(readScan),
  };
}

function memoryOf(eventId: string) {
  const memory = memories.get(eventId) ?? readMemory(eventId);
  memories.set(eventId, memory);
  return memory;
}

/** Returns the delegate whom this phone has let in with a pass, as in `letIn`. Undefined if it has let in nobody. */
export const letInHere = async (eventId: string, pass: string) => (await memoryOf(eventId)).letIn.get(pass);

const storeUnseenScans = (eventId: string, {scans}: DoorMemory) =>
  store(
    UNSEEN_SCANS_KEY + eventId,
    scans.filter(({seen}) => !seen),
  );

/**
 * Returns what to send to the server for a pass. Until an officer has seen the answer, each scan of the pass has the
 * same id, even after a restart. So the server repeats its first answer, and doesn't say "Already in".
 */
export async function scanFieldsFor(
  eventId: string,
  pass: string,
  tokenOrCode: {token: string} | {code: string},
) {
  const memory = await memoryOf(eventId);
  const known = memory.scans.find(scan => scan.pass === pass && !scan.seen);
  if (known) return known.fields;
  const fields = {...tokenOrCode, clientScanId: newScanId(), deviceLabel: 'Quillmere app'};
  memory.scans.push({pass, fields});
  await storeUnseenScans(eventId, memory);
  return fields;
}

/**
 * Returns the scans of other passes and codes to which no officer had seen a final answer by the given time. One of
 * them may be of the same delegate as `pass`. "Saved on phone" isn't a final answer.
 */
export const otherUnsettledScans = async (eventId: string, pass: string, time: number) =>
  (await memoryOf(eventId)).scans.filter(
    ({seen, ...scan}) => scan.pass !== pass && (!seen || seen.wasSaved || seen.at > time),
  );

/** Notes that an officer has seen the answer about these passes. Their next scan counts as a new one. */
export async function markScansSeen(
  eventId: string,
  {passes, delegate}: AccreditAnswer & {passes: string[]},
  wasLetIn: boolean,
  wasSaved: boolean,
) {
  const memory = await memoryOf(eventId);
  if (wasLetIn) {
    for (const pass of passes) memory.letIn.set(pass, delegate);
    await store(LET_IN_KEY + eventId, [...memory.letIn.keys()].slice(-MAX_LET_IN));
  }
  const at = performance.now();
  memory.scans = memory.scans
    .filter(({seen}) => !seen)
    .map(scan => (passes.includes(scan.pass) ? {...scan, seen: {at, wasSaved}} : scan));
  await storeUnseenScans(eventId, memory);
}

/** Forgets what is in memory, as a restart of the app does. */
export const forgetDoorsInMemory = () => memories.clear();
