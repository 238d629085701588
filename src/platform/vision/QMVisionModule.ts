import engineUrl from '@tensorflow/tfjs-backend-wasm/dist/tfjs-backend-wasm-simd.wasm?url';
import {deleteFile, readFile, writeCacheFile} from '../Files';
import {fetchLargeFile} from '../fetchLargeFile';
import {isConnectionWeak} from '../Network';
import {snapshotAt} from '../Snapshots';
import {createWorkerClient} from '../workerCalls';
import type {TextLine} from './codeLines/readCodeLines';
import type {FaceDetection} from './faces/findFaces';
import printFinderUrl from './networks/printFinder.bin?url';
import printReaderUrl from './networks/printReader.bin?url';
import type {Snapshot} from './pictures';
import type {VisionTasks} from './vision.worker';

export type {DetectedFace} from './faces/headAngles';
export type {FaceDetection};

export interface RecognizedText {
  lines: TextLine[];
}

/** Plain print takes seconds to read, code lines only a moment. */
export type SoughtText = 'codeLines' | 'anyText';

const startWorker = () => new Worker(new URL('./vision.worker.ts', import.meta.url), {type: 'module'});
const visionWorker = createWorkerClient<VisionTasks>(startWorker);
/** Reading print takes seconds. In the same worker, it would hold up faces and code lines. */
const printWorker = createWorkerClient<VisionTasks>(startWorker);

/** A snapshot's picture is passed on as it is: encoding and decoding it would take longer than finding a face. */
async function open(path: string): Promise<Blob | Snapshot> {
  const address = `file://${path}`;
  return snapshotAt(address) ?? readFile(address);
}

/**
 * Reading plain print takes 200 MB. On phones with 3 GB or less, which Chrome reports as 2 or less, that could close the
 * page, and the photo would be lost.
 */
const hasMemoryForPrint = () => ((navigator as {deviceMemory?: number}).deviceMemory ?? Infinity) > 2;

/** On a weak connection, print is only read or counted if the network for it has loaded already. */
const isAtHand = async (networkUrl: string) =>
  !isConnectionWeak() || Boolean(await caches.match(networkUrl, {ignoreSearch: true}));

/** Finds faces, reads text and shrinks photos, all of it on this phone. Paths go without "file://". */
export const QMVisionModule = {
  async detectFaces(path: string, maxDim: number): Promise<FaceDetection> {
    return visionWorker('findFaces', await open(path), maxDim);
  },

  /** Loads the code that makes photos smaller. */
  async prepareToResize(): Promise<void> {
    await visionWorker('start');
  },

  async prepareFaces(): Promise<void> {
    await visionWorker('prepareFaces');
  },

  async recognizeText(path: string, maxDim: number, sought: SoughtText = 'anyText'): Promise<RecognizedText> {
    if (sought === 'anyText' && !(hasMemoryForPrint() && (await isAtHand(printReaderUrl))))
      throw new Error('This phone can’t read print now.');
    const photo = await open(path);
    const lines = await visionWorker('readLines', photo, maxDim);
    if (lines.length || sought === 'codeLines') return {lines};
    return {lines: await printWorker('readPrint', photo, maxDim)};
  },

  /** Loads the reader of code lines before it's needed: on a weak connection, that takes longer than taking the photo. */
  async prepareToRead(): Promise<void> {
    await visionWorker('prepareToRead');
  },

  async countTextLines(path: string): Promise<number> {
    if (!(await isAtHand(printFinderUrl))) throw new Error('What finds lines would take too long to load.');
    return visionWorker('countLines', await open(path));
  },

  /** Loads the files that `countTextLines` needs, but doesn't start the engine, which takes memory. */
  async preloadLineCounter(): Promise<void> {
    for (const url of [engineUrl, printFinderUrl]) await (await fetchLargeFile(url)).blob();
  },

  /** Starts the engine for `countTextLines`, which takes a cheap phone seconds. */
  async startLineCounter(): Promise<void> {
    if (await isAtHand(printFinderUrl)) await visionWorker('startCounter');
  },

  async resizeJpeg(path: string, maxDim: number, quality: number): Promise<{uri: string; bytes: number}> {
    const smaller = await visionWorker('resize', await open(path), maxDim, quality);
    return {uri: await writeCacheFile(smaller, 'jpg'), bytes: smaller.size};
  },

  async deleteCacheFile(path: string): Promise<void> {
    await deleteFile(`file://${path}`);
  },
};
