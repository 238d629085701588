import {NativeModules} from 'react-native';
import type {
  FaceDetection,
  QMVisionModule,
  RecognizedText,
  SoughtText,
} from '../../platform/vision/QMVisionModule';

export type {DetectedFace, FaceDetection, RecognizedText} from '../../platform/vision/QMVisionModule';

const vision = (): Partial<typeof QMVisionModule> | undefined => NativeModules.QMVisionModule;

/** False if there is no vision module. Members then take their photos by hand. */
export const visionAvailable = vision() !== undefined;

const plainPath = (path: string) => path.replace(/^file:\/\//, '');

export async function detectFaces(path: string, maxDim = 480): Promise<FaceDetection | null> {
  try {
    return (await vision()?.detectFaces?.(plainPath(path), maxDim)) ?? null;
  } catch {
    return null;
  }
}

/** Reads the text in a photo. Ask for "codeLines" if only a card's code lines matter: plain print takes much longer. */
export async function recognizeText(
  path: string,
  maxDim = 1600,
  sought?: SoughtText,
): Promise<RecognizedText | null> {
  try {
    return (await vision()?.recognizeText?.(plainPath(path), maxDim, sought)) ?? null;
  } catch {
    return null;
  }
}

/** Preloads the reader of code lines in the background. Resolves when it's ready or has failed. */
export async function preloadTextRecognition(): Promise<void> {
  await vision()
    ?.prepareToRead?.()
    .catch(() => {});
}

/** Counts the lines of printed text in a photo; null if this phone can't do that now. */
export async function countTextLines(path: string): Promise<number | null> {
  try {
    return (await vision()?.countTextLines?.(plainPath(path))) ?? null;
  } catch {
    return null;
  }
}

/** Loads in the background what `countTextLines` needs, because there may be no connection when the photo is taken. */
export function preloadLineCounter(): void {
  vision()
    ?.preloadLineCounter?.()
    .catch(() => {});
}

/** Starts in the background what `countTextLines` needs, while the photo is still being taken. */
export function startLineCounter(): void {
  vision()
    ?.startLineCounter?.()
    .catch(() => {});
}

/**
 * Preloads the face detector's files, because on a weak connection they take half a minute. Returns a function to call
 * when they are no longer needed.
 */
export async function preloadFaceDetection(): Promise<() => void> {
  const {faceEngine} = await import('../../platform/vision/faceEngine');
  return faceEngine.preload();
}

/** Loads the code of `resizeForUpload` in the background. Without it, photos taken offline stay as large as they are. */
export async function preloadResizing(): Promise<void> {
  await vision()
    ?.prepareToResize?.()
    .catch(() => {});
}

export interface ResizedImage {
  uri: string;
  /** Null if the photo wasn't resized. */
  bytes: number | null;
  resized: boolean;
}

export async function resizeForUpload(uri: string, maxDim = 1600, quality = 82): Promise<ResizedImage> {
  const path = plainPath(uri);
  try {
    const smaller = await vision()?.resizeJpeg?.(path, maxDim, quality);
    if (smaller) return {...smaller, resized: true};
  } catch {
    // The photo is uploaded as it was taken.
  }
  return {uri: `file://${path}`, bytes: null, resized: false};
}

/** Deletes a snapshot that has been analysed, in the background. */
export function discardSnapshot(path: string | null | undefined): void {
  if (path)
    vision()
      ?.deleteCacheFile?.(plainPath(path))
      .catch(() => {});
}

export function largestFace(detection: FaceDetection | null | undefined) {
  const area = ({width, height}: {width: number; height: number}) => width * height;
  return (
    detection?.faces.reduce(
      (largest, face) => (area(face) > area(largest) ? face : largest),
      detection.faces[0]!,
    ) ?? null
  );
}
