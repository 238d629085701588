import simdUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url';
import finderUrl from './networks/faceFinder.bin?url';
import meshUrl from './networks/faceMesh.bin?url';
import leftEyeUrl from './networks/leftEye.bin?url';
import rightEyeUrl from './networks/rightEye.bin?url';
import {QMVisionModule} from './QMVisionModule';

/** Each file with its size: an answer that comes packed doesn't tell how long it is. */
export const ENGINE_FILES: Record<string, number> = {
  [simdUrl]: 424_594,
  [finderUrl]: 1_056_438,
  [meshUrl]: 1_176_760,
  [leftEyeUrl]: 284_808,
  [rightEyeUrl]: 284_784,
};
const MS_BEFORE_TRYING_AGAIN = 2000;
/** The files are there and the engine still doesn't start: this phone can't run it. */
const TRIES_TO_START = 2;

export interface FaceEngineState {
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

/** What finds faces, as far as it has come to this phone. On a weak line that takes a minute. */
export const faceEngine = {
  get: () => state,
  subscribe: (listener: () => void) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  /** Goes on until it's there, however often the connection breaks. */
  load: (): Promise<void> => {
    loading ??= load();
    return loading;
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
  for (let hasCome = false; !hasCome; ) {
    const before = state.bytesLeft;
    try {
      const answer = await fetch(url);
      if (!answer.ok || !answer.body) throw new Error(`${url} answered ${answer.status}`);
      const reader = answer.body.getReader();
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        tell({status: 'loading', bytesLeft: Math.max(before - size, state.bytesLeft - part.value.length)});
      }
      tell({bytesLeft: before - size});
      hasCome = true;
    } catch {
      tell({status: 'retrying', bytesLeft: before});
      await new Promise(resolve => setTimeout(resolve, MS_BEFORE_TRYING_AGAIN));
    }
  }
}
