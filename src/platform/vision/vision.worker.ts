import {answerCalls, loadedOnce} from '../workerCalls';
import {readCodeLines, type TextLine} from './codeLines/readCodeLines';
import {FaceTracker} from './faces/FaceTracker';
import type {DetectedFace} from './faces/headAngles';
import {decode, sheet} from './pictures';

export interface FaceDetection {
  faces: DetectedFace[];
  /** Size of the analysed picture, in which the boxes are given. */
  imageWidth: number;
  imageHeight: number;
  ms: number;
}

const loadTracker = loadedOnce(FaceTracker.load);

async function findFaces(photo: Blob, maxDim: number): Promise<FaceDetection> {
  const tracker = await loadTracker();
  const startedAt = performance.now();
  const picture = await createImageBitmap(photo);
  const scale = Math.min(1, maxDim / Math.max(picture.width, picture.height));
  const [imageWidth, imageHeight] = [Math.round(picture.width * scale), Math.round(picture.height * scale)];
  const faces = tracker.look(picture, imageWidth, imageHeight);
  picture.close();
  return {faces, imageWidth, imageHeight, ms: performance.now() - startedAt};
}

async function readLines(photo: Blob, maxDim: number): Promise<TextLine[]> {
  const picture = await decode(photo, maxDim);
  try {
    return await readCodeLines(picture);
  } finally {
    picture.close();
  }
}

async function resize(photo: Blob, maxDim: number, quality: number): Promise<Blob> {
  const picture = await decode(photo, maxDim, 'high');
  const pen = sheet(picture.width, picture.height);
  pen.drawImage(picture, 0, 0);
  picture.close();
  return pen.canvas.convertToBlob({type: 'image/jpeg', quality: quality / 100});
}

const tasks = {findFaces, readLines, resize};
export type VisionTasks = typeof tasks;
answerCalls(tasks);
