import {NativeModules} from 'react-native';
import type {
  FaceDetection,
  QMVisionModule,
  RecognizedText,
  SoughtText,
} from '../../platform/vision/QMVisionModule';

export type {DetectedFace, FaceDetection, RecognizedText} from '../../platform/vision/QMVisionModule';

const vision = (): Partial<typeof QMVisionModule> | undefined => NativeModules.QMVisionModule;

/** Without the module screens take their manual ways. */
export const visionAvailable = vision() !== undefined;

const plainPath = (path: string) => path.replace(/^file:\/\//, '');

export async function detectFaces(path: string, maxDim = 480): Promise<FaceDetection | null> {
  try {
    return (await vision()?.detectFaces?.(plainPath(path), maxDim)) ?? null;
  } catch {
    return null;
  }
}

/** Ask for "codeLines" where only a card's code lines matter: plain print takes much longer to read. */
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

/** Loads ahead what reads code lines, or what reads plain print. Nobody needs to wait for it. */
export function prepareToRead(sought: SoughtText = 'codeLines'): void {
  vision()
    ?.prepareToRead?.(sought)
    .catch(() => {});
}

/**
 * Loads what finds faces, too, after what reads cards: the selfie and the liveness check come next, and on a weak line it
 * takes a minute. Gives what tells that it's no longer wanted.
 */
export async function prepareForFaces(): Promise<() => void> {
  await vision()
    ?.prepareToRead?.()
    .catch(() => {});
  const {faceEngine} = await import('../../platform/vision/faceEngine');
  return faceEngine.want();
}

export interface ResizedImage {
  uri: string;
  /** Null when the photo stayed as it was. */
  bytes: number | null;
  resized: boolean;
}

export async function resizeForUpload(uri: string, maxDim = 1600, quality = 82): Promise<ResizedImage> {
  const path = plainPath(uri);
  try {
    const smaller = await vision()?.resizeJpeg?.(path, maxDim, quality);
    if (smaller) return {...smaller, resized: true};
  } catch {
    // The photo goes up as it was taken.
  }
  return {uri: `file://${path}`, bytes: null, resized: false};
}

/** Deletes a snapshot that has been looked at. Nobody needs to wait for it. */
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
