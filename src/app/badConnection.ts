import {NativeModules} from 'react-native';
import {onTestFinished, vi} from 'vitest';
import {type Trouble, withTrouble} from '../../server/core/trouble';
import {practice} from '../../server/testing';
import type {World} from '../../server/world';
import {useAuthStore} from '../core/session/session';
import {AsyncStorage} from '../platform/AsyncStorage';

const {port1, port2} = new MessageChannel();
const READS = ['arrayBuffer', 'json', 'text'] as const;
let reads = 0;

/** Counts the request and response bodies being read. That takes real time, for which `settle` waits. */
function countReads() {
  for (const {prototype} of [Request, Response]) {
    for (const name of READS) {
      const read = prototype[name] as () => Promise<never>;
      vi.spyOn(prototype, name).mockImplementation(async function (this: Request | Response) {
        reads += 1;
        try {
          return await read.call(this);
        } finally {
          reads -= 1;
        }
      });
    }
  }
}

/** Waits for everything that needs no time on the test's clock: the server responds, the page is rendered. */
export async function settle() {
  for (let quiet = 0; quiet < 6; quiet = reads ? 0 : quiet + 1) {
    await new Promise(resolve => {
      port1.onmessage = resolve;
      port2.postMessage(null);
    });
  }
}

export const happens = (chance: number) => Math.random() < chance;
export const oneOf = <Item>(...items: Item[]) => items[Math.floor(Math.random() * items.length)]!;

/** Replaces `Math.random` by a generator that gives the same numbers for the same seed. */
export function seedChance(seed: number) {
  let state = seed * 69_621;
  vi.spyOn(Math, 'random').mockImplementation(() => {
    state = (state * 48_271) % 2_147_483_647;
    return state / 2_147_483_647;
  });
}

/** Replaces the phone's storage, which takes real time. Nothing of a member stays here when she signs out. */
export function keepInMemory() {
  const texts = new Map<string, string>();
  const stop = useAuthStore.subscribe(({isAuthenticated}) => isAuthenticated || texts.clear());
  onTestFinished(stop);
  // Secure storage deletes each text from plain storage, too, so the two can't share their texts.
  const storeOf = (prefix: string) => ({
    getItem: async (key: string) => texts.get(prefix + key) ?? null,
    setItem: async (key: string, text: string) => void texts.set(prefix + key, text),
    removeItem: async (key: string) => void texts.delete(prefix + key),
  });
  const [plain, secure] = [storeOf(''), storeOf('secure ')];
  for (const name of ['getItem', 'setItem', 'removeItem'] as const) {
    vi.spyOn(AsyncStorage, name).mockImplementation(plain[name] as never);
    vi.spyOn(NativeModules.QMSecureStoreModule, name).mockImplementation(secure[name] as never);
  }
  vi.spyOn(AsyncStorage, 'getAllKeys').mockImplementation(async () => [...texts.keys()]);
}

const READ_TROUBLES: Trouble['kind'][] = ['slow', 'silent', 'cut', '503', '200'];
const WRITE_TROUBLES: Trouble['kind'][] = [
  ...READ_TROUBLES,
  'lost',
  'lost',
  'lost',
  'lost',
  'lost',
  '401',
  '403',
  '429',
  '200',
];

const without = (things: string[], others: string[]) => {
  const unmatched = [...others];
  return things.filter(thing => !unmatched.includes(thing) || !unmatched.splice(unmatched.indexOf(thing), 1));
};

interface Simulation {
  prepare?: (world: World) => void;
  /** Lists what the server has stored. Whatever is added to the list has happened. */
  storedOn: (world: World) => string[];
}

/**
 * Simulates a phone with a bad connection to a practice server of its own. Chance and time are simulated, so one seed
 * always gives the same run. `log` lists its events, and `happened` what the server has stored since the start.
 */
export function phoneWithBadConnection(seed: number, {prepare, storedOn}: Simulation) {
  seedChance(seed);
  vi.useFakeTimers({now: Date.UTC(2026, 2, 2, 6)});
  keepInMemory();
  countReads();
  // This simulation delays responses itself. Real delays would make each run different.
  const server = practice({maxDelayMs: 0});
  const connection = {isGood: true};
  const log: string[] = [];
  const addToLog = (event: string) => {
    log.push(`${Math.round((Date.now() - Date.UTC(2026, 2, 2, 6)) / 1000)} s: ${event}`);
  };

  const happened: string[] = [];
  prepare?.(server.world);
  let storedBefore = storedOn(server.world);
  const {fetch} = server.server;
  const answer = async (request: Request) => {
    const answered = await fetch(request);
    const storedNow = storedOn(server.world);
    for (const thing of without(storedNow, storedBefore)) {
      happened.push(thing);
      addToLog(`the server has: ${thing}`);
    }
    storedBefore = storedNow;
    return answered;
  };
  server.server.fetch = async request => {
    const {pathname: path} = new URL(request.url);
    // Some networks let no event streams through. The pages then ask for news now and then.
    if (path.startsWith('/api/realtime')) return Response.json({}, {status: 403});
    const isRead = request.method === 'GET';
    const kind =
      !connection.isGood &&
      happens(isRead ? 0.3 : 0.6) &&
      oneOf(...(isRead ? READ_TROUBLES : WRITE_TROUBLES));
    if (!isRead) addToLog(`${request.method} ${path}${kind ? `, ${kind}` : ''}`);
    // `withTrouble` would send half a response, and `settle` would wait for the other half for ever.
    if (kind === 'cut' || kind === 'lost') {
      if (kind === 'lost') await answer(request);
      throw new TypeError('The line broke.');
    }
    const troubles: Trouble[] = kind ? [{kind, path: '', left: 1, seconds: oneOf(3, 20, 50)}] : [];
    return withTrouble({...server.world, troubles}, answer)(request);
  };

  async function passTime(seconds: number, until = () => false) {
    const end = Date.now() + seconds * 1000;
    setTimeout(() => {}, seconds * 1000);
    await settle();
    while (Date.now() < end && !until()) {
      vi.advanceTimersToNextTimer();
      await settle();
    }
  }

  return {
    ...server,
    connection,
    log,
    happened,
    addToLog,
    /** Lets this many seconds pass, or fewer if `until` becomes true. */
    passTime,
    /** Puts the app in the background for this long, and back. */
    async putInBackground(seconds: number) {
      const hidden = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
      document.dispatchEvent(new Event('visibilitychange'));
      await passTime(seconds);
      hidden.mockRestore();
      document.dispatchEvent(new Event('visibilitychange'));
      await settle();
    },
  };
}
