import {asJson, asList, asRecord, asText, readFields, textOrNull} from '../../core/readers';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {newScanId} from './scanId';

const SEEN = 'qm.events.seen.v1.';
const ASKED = 'qm.events.asked.v1.';
const MOST_SEEN = 20_000;

/** What the server is asked about a pass, by its token or its door code. */
interface ScanFields {
  token?: string;
  code?: string;
  clientScanId: string;
  deviceLabel: string;
}

interface AskedScan {
  pass: string;
  fields: ScanFields;
  /** When an officer saw the answer, and whether it said only that the scan is saved. */
  seen?: {at: number; wasSaved: boolean};
}

/** What a door's phone knows of one event's passes, whichever officer holds it. */
interface DoorMemory {
  /** The passes that this phone has let in. */
  seen: Set<string>;
  /** The scans whose answer no officer has seen yet, and the one that was seen last. */
  asked: AskedScan[];
}

/** Reads a stored scan, whose answer nobody has seen. Without its id the server would take it for another scan. */
function readScan(kept: unknown): AskedScan | [] {
  const {pass, fields} = asRecord(kept);
  const {clientScanId, deviceLabel, ...how} = readFields(fields, {
    token: textOrNull,
    code: textOrNull,
    clientScanId: textOrNull,
    deviceLabel: asText,
  });
  if (!asText(pass) || !clientScanId) return [];
  return {pass: asText(pass), fields: {...how, clientScanId, deviceLabel: deviceLabel ?? ''}};
}

// biome-ignore lint/plugin/heldInMemory: what this phone has let in counts for the next officer too.
const memories = new Map<string, Promise<DoorMemory>>();

const stored = (key: string) => AsyncStorage.getItem(key).then(asJson, () => null);
// If storing fails, the value is still known until the app ends.
const store = (key: string, value: unknown) =>
  AsyncStorage.setItem(key, JSON.stringify(value)).catch(() => {});

async function read(eventId: string): Promise<DoorMemory> {
  const [seen, asked] = await Promise.all([stored(SEEN + eventId), stored(ASKED + eventId)]);
  return {
    seen: new Set(asList(seen).map(asText)),
    asked: asList(asked).flatMap(readScan),
  };
}

function memoryOf(eventId: string) {
  const memory = memories.get(eventId) ?? read(eventId);
  memories.set(eventId, memory);
  return memory;
}

export const wasLetInHere = async (eventId: string, pass: string) => (await memoryOf(eventId)).seen.has(pass);

const storeUnseen = (eventId: string, {asked}: DoorMemory) =>
  store(
    ASKED + eventId,
    asked.filter(({seen}) => !seen),
  );

/**
 * Returns the fields for asking the server about a pass. Until an officer has seen the answer the scan keeps its id,
 * also after a restart: the server then repeats its first answer instead of "Already in".
 */
export async function scanOf(eventId: string, pass: string, how: {token: string} | {code: string}) {
  const memory = await memoryOf(eventId);
  const known = memory.asked.find(scan => scan.pass === pass && !scan.seen);
  if (known) return known.fields;
  const fields = {...how, clientScanId: newScanId(), deviceLabel: 'Quillmere app'};
  memory.asked.push({pass, fields});
  await storeUnseen(eventId, memory);
  return fields;
}

/**
 * Returns the scans of other passes and codes that may be of the same person: those whose answer the officer hadn't
 * seen at the time `since`, or has seen only as "saved".
 */
export const openScansBeside = async (eventId: string, pass: string, since: number) =>
  (await memoryOf(eventId)).asked.filter(
    ({seen, ...scan}) => scan.pass !== pass && (!seen || seen.wasSaved || seen.at > since),
  );

/** Notes that an officer has seen the answer: the next scan of this pass counts as a new one. */
export async function answerWasSeen(eventId: string, passes: string[], letIn: boolean, wasSaved: boolean) {
  const memory = await memoryOf(eventId);
  if (letIn) {
    for (const pass of passes) memory.seen.add(pass);
    await store(SEEN + eventId, [...memory.seen].slice(-MOST_SEEN));
  }
  const at = performance.now();
  memory.asked = memory.asked
    .filter(({seen}) => !seen)
    .map(scan => (passes.includes(scan.pass) ? {...scan, seen: {at, wasSaved}} : scan));
  await storeUnseen(eventId, memory);
}

/** Forgets what is in memory, as a restart of the app does. */
export const forgetDoorsInMemory = () => memories.clear();
