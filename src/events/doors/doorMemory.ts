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
  /** The scans whose answer no officer has seen yet, and the last one that she has. */
  asked: AskedScan[];
}

/** Only scans whose answer nobody has seen are stored. Without its id one would count as another scan. */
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
// What can't be stored is still known until the app ends.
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
 * How the server is asked about a pass. Until an officer has seen the answer the scan keeps its id, also after a
 * restart: the server then says again what it said first, and not that this pass is in already.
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

/** The scans of other passes by which this phone may have let in the same person, unknown to her officer. */
export const openScansBeside = async (eventId: string, pass: string, since: number) =>
  (await memoryOf(eventId)).asked.filter(
    ({seen, ...scan}) => scan.pass !== pass && (!seen || seen.wasSaved || seen.at > since),
  );

/** An officer has seen the answer: the next scan of this pass is another one. */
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

/** As after a restart of the app. */
export const forgetDoorsInMemory = () => memories.clear();
