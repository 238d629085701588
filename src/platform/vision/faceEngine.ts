import simdUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url';
import {growingDelay} from '../backoff';
import {onBackOnline} from '../Network';
import finderUrl from './networks/faceFinder.bin?url';
import meshUrl from './networks/faceMesh.bin?url';
import leftEyeUrl from './networks/leftEye.bin?url';
import rightEyeUrl from './networks/rightEye.bin?url';
import {QMVisionModule} from './QMVisionModule';

/** Each file with its size: an answer that comes packed doesn't tell how long it is. */
const ENGINE_FILES: Record<string, number> = {
  [simdUrl]: 424_594,
  [finderUrl]: 1_056_438,
  [meshUrl]: 1_176_760,
  [leftEyeUrl]: 284_808,
  [rightEyeUrl]: 284_784,
};
const FIRST_REST_MS = 2000;
const LONGEST_REST_MS = 60_000;
/** The files are there and the engine still doesn't start: this phone can't run it. */
const TRIES_TO_START = 2;

interface FaceEngineState {
  status: 'waiting' | 'loading' | 'retrying' | 'ready' | 'unusable';
  bytesLeft: number;
}

const allBytes = Object.values(ENGINE_FILES).reduce((sum, size) => sum + size, 0);
let state: FaceEngineState = {status: 'waiting', bytesLeft: allBytes};
const listeners = new Set<() => void>();
function tell(change: Partial<FaceEngineState>) {
  state = {...state, ...change};
  for (const listener of [...listeners]) listener();
}

let loading: Promise<void> | null = null;
let wanting = 0;
let goOn = () => {};

/** What finds faces, as far as it has come to this phone. On a weak line that takes a minute. */
export const faceEngine = {
  get: () => state,
  subscribe: (listener: () => void) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  /** Asks at once, and ends when it's there. After a failure it goes on only while somebody wants it. */
  load: (): Promise<void> => {
    loading ??= load();
    goOn();
    return loading;
  },
  /** Loads it, however often the connection breaks, until the given function is called. */
  want: (): (() => void) => {
    wanting += 1;
    void faceEngine.load();
    const stopListening = onBackOnline(() => goOn());
    return () => {
      wanting -= 1;
      stopListening();
    };
  },
};

async function load() {
  tell({status: 'loading'});
  for (let tries = 1; ; tries++) {
    for (const [url, size] of Object.entries(ENGINE_FILES)) await download(url, size);
    try {
      // The files lie with the browser now, from where the engine takes them.
      await QMVisionModule.prepareFaces();
      return tell({status: 'ready', bytesLeft: 0});
    } catch {
      if (tries === TRIES_TO_START) return tell({status: 'unusable'});
      tell({bytesLeft: allBytes});
    }
  }
}

async function download(url: string, size: number) {
  const before = state.bytesLeft;
  for (let failures = 1; ; failures++) {
    try {
      const answer = await fetch(url);
      if (!answer.ok || !answer.body) throw new Error(`${url} answered ${answer.status}`);
      const reader = answer.body.getReader();
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        tell({status: 'loading', bytesLeft: Math.max(before - size, state.bytesLeft - part.value.length)});
      }
      return tell({bytesLeft: before - size});
    } catch {
      tell({status: 'retrying', bytesLeft: before});
      await rest(growingDelay(failures, FIRST_REST_MS, LONGEST_REST_MS));
    }
  }
}

/** Waits so long, and until somebody wants the engine. */
async function rest(ms: number) {
  const called = () =>
    new Promise<void>(resolve => {
      goOn = resolve;
    });
  await Promise.race([called(), new Promise(resolve => setTimeout(resolve, ms))]);
  if (!wanting) await called();
}
