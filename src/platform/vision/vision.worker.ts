import {answerCalls, loadedOnce} from '../workerCalls';
import {closeGrey, openGrey} from './codeLines/GreyPicture';
import {readCodeLines, type TextLine} from './codeLines/readCodeLines';
import {findFaces, prepareFaces} from './faces/findFaces';
import {newCanvas, openPhoto, type Snapshot} from './pictures';
import {countLines, FINDER_SIDE, readPrint} from './print/readPrint';

async function readLines(photo: Blob | Snapshot, maxDim: number): Promise<TextLine[]> {
  const picture = await openGrey(photo, maxDim);
  const lines = await readCodeLines(picture);
  closeGrey(picture);
  return lines;
}

async function resize(photo: Blob | Snapshot, maxDim: number, quality: number): Promise<Blob> {
  const picture = await openPhoto(photo, maxDim, 'high');
  const context = newCanvas(picture.width, picture.height);
  context.drawImage(picture, 0, 0);
  return context.canvas.convertToBlob({type: 'image/jpeg', quality: quality / 100});
}

/** Loads the networks that read code lines, by reading an empty picture. */
async function prepareToRead(): Promise<void> {
  await readCodeLines({light: new Uint8Array(320 * 16), stride: 320, width: 320, height: 16});
}

/**
 * Loads the network that finds lines, and lets it look at an empty picture: its first time takes twice as long. Later calls
 * only keep the worker from ending. Another empty picture would hold up a photo that is taken at the same moment.
 */
const startCounter = loadedOnce(async () => {
  await countLines(newCanvas(FINDER_SIDE, FINDER_SIDE * 0.75).canvas);
});

/** Does nothing, but the first call loads this file. */
async function start(): Promise<void> {}

const tasks = {
  start,
  findFaces,
  prepareFaces,
  readLines,
  prepareToRead,
  resize,
  readPrint: async (photo: Blob | Snapshot, maxDim: number) => readPrint(await openPhoto(photo, maxDim)),
  countLines: async (photo: Blob | Snapshot) => countLines(await openPhoto(photo, FINDER_SIDE)),
  startCounter,
};
export type VisionTasks = typeof tasks;
answerCalls(tasks);
