import simdUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url';
import {backoffDelay} from '../backoff';
import {fetchLargeFile} from '../fetchLargeFile';
import {onBackOnline} from '../Network';
import finderUrl from './networks/faceFinder.bin?url';
import meshUrl from './networks/faceMesh.bin?url';
import leftEyeUrl from './networks/leftEye.bin?url';
import rightEyeUrl from './networks/rightEye.bin?url';
import {QMVisionModule} from './QMVisionModule';

/** Each file with its size in bytes, because a compressed response doesn't tell its length. */
const ENGINE_FILES: Record<string, number> = {
  [simdUrl]: 424_594,
  [finderUrl]: 567_660,
  [meshUrl]: 610_804,
  [leftEyeUrl]: 155_230,
  [rightEyeUrl]: 155_208,
};
const FIRST_RETRY_MS = 2000;
const MAX_RETRY_MS = 60_000;
/** If the files are there and the engine still doesn't start, this phone probably can't run it. */
const TRIES_TO_START = 2;

interface FaceEngineState {
  /** "loaded" means that the files are there. The engine then starts as soon as a page wants it. */
  status: 'waiting' | 'loading' | 'retrying' | 'loaded' | 'ready' | 'unusable';
  bytesLeft: number;
}

const allBytes = Object.values(ENGINE_FILES).reduce((sum, size) => sum + size, 0);
let state: FaceEngineState = {status: 'waiting', bytesLeft: allBytes};
const listeners = new Set<() => void>();
function updateState(change: Partial<FaceEngineState>) {
  state = {...state, ...change};
  for (const listener of [...listeners]) listener();
}

let loadingFiles: Promise<void> | null = null;
let starting: Promise<void> | null = null;
/** How many pages want the engine or its files now. */
let users = 0;
let retryNow = () => {};

/** The engine that finds faces, and how much of it has loaded. On a weak connection that takes half a minute. */
export const faceEngine = {
  get: () => state,
  subscribe: (listener: () => void) => {
    listeners.add(listener);
    return () => {
      listeners.delete(listener);
    };
  },
  /**
   * Starts the engine at once; resolves when it's ready. After a failure, retries go on only while a page wants it.
   */
  load: async (): Promise<void> => {
    // The engine ends when it has had nothing to do for a while.
    if (state.status === 'ready') return QMVisionModule.prepareFaces().catch(() => {});
    starting ??= start();
    retryNow();
    return starting;
  },
  /** Loads and starts the engine, however often the connection breaks, until the returned function is called. */
  want: (): (() => void) => {
    void faceEngine.load();
    return keepTrying();
  },
  /** Loads only the engine's files, until the returned function is called. The engine itself takes much memory. */
  preload: (): (() => void) => {
    void loadFiles();
    retryNow();
    return keepTrying();
  },
};

function keepTrying(): () => void {
  users += 1;
  const stopListening = onBackOnline(() => retryNow());
  return () => {
    users -= 1;
    stopListening();
  };
}

async function start() {
  for (let tries = 1; ; tries++) {
    await loadFiles();
    try {
      // The files are in the browser's cache now, and the engine takes them from there.
      await QMVisionModule.prepareFaces();
      return updateState({status: 'ready'});
    } catch {
      loadingFiles = null;
      if (tries < TRIES_TO_START) continue;
      // The next page tries again. On a phone that keeps no copy of the app, the worker's script may be missing, and then
      // the engine can't start without a connection.
      starting = null;
      return updateState({status: 'unusable'});
    }
  }
}

function loadFiles() {
  loadingFiles ??= downloadAll();
  return loadingFiles;
}

async function downloadAll() {
  updateState({status: 'loading', bytesLeft: allBytes});
  // The member may take the photo before the engine has loaded. Behind the engine's files, the code that makes her photo
  // smaller would take several seconds on a weak connection.
  QMVisionModule.prepareToResize().catch(() => {});
  for (const [url, size] of Object.entries(ENGINE_FILES)) await download(url, size);
  updateState({status: 'loaded', bytesLeft: 0});
}

async function download(url: string, size: number) {
  const before = state.bytesLeft;
  for (let failures = 1; ; failures++) {
    try {
      const answer = await fetchLargeFile(url);
      if (!answer.ok || !answer.body) throw new Error(`${url} answered ${answer.status}`);
      const reader = answer.body.getReader();
      for (let part = await reader.read(); !part.done; part = await reader.read()) {
        updateState({
          status: 'loading',
          bytesLeft: Math.max(before - size, state.bytesLeft - part.value.length),
        });
      }
      return updateState({bytesLeft: before - size});
    } catch {
      updateState({status: 'retrying', bytesLeft: before});
      await waitToRetry(backoffDelay(failures, FIRST_RETRY_MS, MAX_RETRY_MS));
    }
  }
}

/** Waits this long, or until a page wants the engine. While no page does, the wait goes on. */
async function waitToRetry(ms: number) {
  const retryRequested = () =>
    new Promise<void>(resolve => {
      retryNow = resolve;
    });
  await Promise.race([retryRequested(), new Promise(resolve => setTimeout(resolve, ms))]);
  if (!users) await retryRequested();
}
