import type {EngineConfig} from './config';
import type {Box, FaceObservation} from './records';

export const boxOf = ({x, y, width, height}: FaceObservation): Box => [x, y, width, height];

/** Returns the intersection over union of two boxes: 0 if they don't overlap, 1 if they are the same. */
export function iou(a: Box, b: Box): number {
  const overlap = (axis: 0 | 1) => {
    const size = axis + 2;
    const end = Math.min(a[axis] + a[size]!, b[axis] + b[size]!);
    return Math.max(0, end - Math.max(a[axis], b[axis]));
  };
  const shared = overlap(0) * overlap(1);
  const union = a[2] * a[3] + b[2] * b[3] - shared;
  return union > 0 ? shared / union : 0;
}

/** Returns the face with this tracking id or, if there is none, the largest. */
export function chooseFace(faces: FaceObservation[], trackingId: number | null): FaceObservation | null {
  const known = trackingId !== null && faces.find(face => face.trackingId === trackingId);
  if (known) return known;
  const area = ({width, height}: FaceObservation) => width * height;
  return faces.reduce<FaceObservation | null>(
    (largest, face) => (largest && area(largest) >= area(face) ? largest : face),
    null,
  );
}

/** Counts the member's face and all that are large enough to be somebody beside her. */
export function countLargeFaces(
  faces: FaceObservation[],
  chosen: FaceObservation | null,
  imageWidth: number,
  {largeFaceMinFrac, largeFaceRelFrac}: EngineConfig,
): number {
  if (!chosen) return 0;
  const least = Math.max(largeFaceMinFrac * imageWidth, largeFaceRelFrac * chosen.width);
  return faces.filter(face => face === chosen || face.width >= least).length;
}

/** Returns whether a face with a new tracking id can be the one last seen `gapMs` ago. */
export function couldBeSamePerson(
  face: FaceObservation,
  last: Box | null,
  gapMs: number,
  config: EngineConfig,
) {
  if (!last || gapMs > config.reacquireMaxGapMs) return false;
  const sizeRatio = Math.max(face.width / last[2], last[2] / face.width);
  return iou(boxOf(face), last) >= config.reacquireMinIou && sizeRatio <= config.reacquireMaxSizeRatio;
}
