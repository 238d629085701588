import {asJson, asList, asRecord, asText} from '../../core/readers';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {newScanId} from './scanId';

const SEEN = 'qm.events.seen.v1.';
const ASKED = 'qm.events.asked.v1.';
const MOST_SEEN = 20_000;

/** What a door's phone knows of one event's passes, whichever officer holds it. */
interface DoorMemory {
  /** The passes that this phone has let in. */
  seen: Set<string>;
  /** The scans whose answer no officer has seen yet, by their pass. */
  asked: Map<string, string>;
}

const memories = new Map<string, Promise<DoorMemory>>();

const stored = (key: string) => AsyncStorage.getItem(key).then(asJson, () => null);
// What can't be stored is still known until the app ends.
const store = (key: string, value: unknown) =>
  AsyncStorage.setItem(key, JSON.stringify(value)).catch(() => {});

async function read(eventId: string): Promise<DoorMemory> {
  const [seen, asked] = await Promise.all([stored(SEEN + eventId), stored(ASKED + eventId)]);
  return {
    seen: new Set(asList(seen).map(asText)),
    asked: new Map(Object.entries(asRecord(asked)).map(([pass, scanId]) => [pass, asText(scanId)])),
  };
}

function memoryOf(eventId: string) {
  const memory = memories.get(eventId) ?? read(eventId);
  memories.set(eventId, memory);
  return memory;
}

export const wasLetInHere = async (eventId: string, pass: string) => (await memoryOf(eventId)).seen.has(pass);

/**
 * The id under which a pass is scanned. Until an officer has seen the answer it stays the same, also after a
 * restart: the server then says again what it said first, and not that this pass is in already.
 */
export async function scanIdFor(eventId: string, pass: string) {
  const {asked} = await memoryOf(eventId);
  const known = asked.get(pass);
  if (known) return known;
  const scanId = newScanId();
  asked.set(pass, scanId);
  await store(ASKED + eventId, Object.fromEntries(asked));
  return scanId;
}

/** An officer has seen the answer: the next scan of this pass is another one. */
export async function answerWasSeen(eventId: string, pass: string, letIn: boolean) {
  const {seen, asked} = await memoryOf(eventId);
  if (letIn) {
    seen.add(pass);
    await store(SEEN + eventId, [...seen].slice(-MOST_SEEN));
  }
  if (asked.delete(pass)) await store(ASKED + eventId, Object.fromEntries(asked));
}

/** As after a restart of the app. */
export const forgetDoorsInMemory = () => memories.clear();
