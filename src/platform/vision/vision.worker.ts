import {answerCalls, loadedOnce} from '../workerCalls';
import {openGrey} from './codeLines/GreyPicture';
import {readCodeLines, type TextLine} from './codeLines/readCodeLines';
import {FaceTracker} from './faces/FaceTracker';
import type {DetectedFace} from './faces/headAngles';
import {openPhoto, type Snapshot, sheet} from './pictures';

export interface FaceDetection {
  faces: DetectedFace[];
  /** Size of the analysed picture, in which the boxes are given. */
  imageWidth: number;
  imageHeight: number;
  ms: number;
}

const loadTracker = loadedOnce(FaceTracker.load);

async function findFaces(photo: Blob | Snapshot, maxDim: number): Promise<FaceDetection> {
  const tracker = await loadTracker();
  const startedAt = performance.now();
  const picture = await openPhoto(photo, maxDim);
  const faces = tracker.look(picture);
  const {width: imageWidth, height: imageHeight} = picture;
  return {faces, imageWidth, imageHeight, ms: performance.now() - startedAt};
}

async function readLines(photo: Blob | Snapshot, maxDim: number): Promise<TextLine[]> {
  return readCodeLines(await openGrey(photo, maxDim));
}

async function resize(photo: Blob | Snapshot, maxDim: number, quality: number): Promise<Blob> {
  const picture = await openPhoto(photo, maxDim, 'high');
  const pen = sheet(picture.width, picture.height);
  pen.drawImage(picture, 0, 0);
  return pen.canvas.convertToBlob({type: 'image/jpeg', quality: quality / 100});
}

/** Loads what code lines are read with, by reading an empty sheet. */
async function prepareToRead(): Promise<void> {
  await readCodeLines({light: new Uint8Array(320 * 16), stride: 320, width: 320, height: 16});
}

const tasks = {findFaces, readLines, prepareToRead, resize};
export type VisionTasks = typeof tasks;
answerCalls(tasks);
