import {loadedOnce} from '../../workerCalls';
import {closeGrey, openGrey} from '../codeLines/GreyPicture';
import type {Snapshot} from '../pictures';
import {FaceTracker} from './FaceTracker';
import type {DetectedFace} from './headAngles';

export interface FaceDetection {
  faces: DetectedFace[];
  /** Size of the analysed picture, in which the boxes are given. */
  imageWidth: number;
  imageHeight: number;
  ms: number;
}

const loadTracker = loadedOnce(() => FaceTracker.load());

/** Loads the engine and analyses an empty picture, so that the first real one takes no longer than the others. */
export async function prepareFaces(): Promise<void> {
  (await loadTracker()).detect({light: new Uint8Array(480 * 480), stride: 480, width: 480, height: 480});
}

/** Finds the faces in a photo. Their places are given as if the photo were no larger than `maxDim`. */
export async function findFaces(photo: Blob | Snapshot, maxDim: number): Promise<FaceDetection> {
  const startedAt = performance.now();
  // Before the engine loads, copy the picture and release it: the camera has only a few, and its preview would freeze.
  const picture = await openGrey(photo, maxDim);
  const opened = performance.now() - startedAt;
  const tracker = await loadTracker();
  const detectionStart = performance.now();
  const scale = Math.min(1, maxDim / Math.max(picture.width, picture.height));
  const seen = tracker.detect(picture, maxDim);
  closeGrey(picture);
  const faces = seen.map(face => ({
    ...face,
    x: face.x * scale,
    y: face.y * scale,
    width: face.width * scale,
    height: face.height * scale,
  }));
  return {
    faces,
    imageWidth: Math.round(picture.width * scale),
    imageHeight: Math.round(picture.height * scale),
    ms: opened + performance.now() - detectionStart,
  };
}
