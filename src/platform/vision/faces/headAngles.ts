export interface DetectedFace {
  /** Box in pixels of the analysed image. */
  x: number;
  y: number;
  width: number;
  height: number;
  /** Degrees; grows as the face turns towards the image's right. */
  yaw: number;
  /** Degrees; grows as the face looks up. */
  pitch: number;
  /** Degrees; grows as the head tips clockwise in the image. */
  roll: number;
  /** The person's own left eye: 1 is open, 0 closed. */
  leftEyeOpen: number;
  rightEyeOpen: number;
  trackingId: number;
}

export type Point = [x: number, y: number, z: number];
/** Gives any of the 468 points of a face, with z growing away from the camera. */
export type Mesh = (point: number) => Point;

// In a face that looks straight ahead, these pairs of points lie level (ACROSS) and upright (DOWN).
const ACROSS: [number, number][] = [
  [234, 454],
  [127, 356],
  [93, 323],
  [162, 389],
  [21, 251],
  [33, 263],
  [54, 284],
];
const DOWN: [number, number][] = [
  [10, 152],
  [151, 175],
  [9, 199],
  [103, 150],
  [332, 379],
];
const DEGREES = 180 / Math.PI;

export function headAngles(mesh: Mesh) {
  const [ax, ay, az] = along(mesh, ACROSS);
  const [dx, dy, dz] = along(mesh, DOWN);
  const [x, y, z] = [ay * dz - az * dy, az * dx - ax * dz, ax * dy - ay * dx]; // from the face into the head
  // These measured numbers correct the mesh: it is too deep, looks down a little, and is flatter in a lowered face.
  const pitch = Math.asin(y / Math.hypot(x, y, z)) * DEGREES * 0.85 + 8.4;
  return {
    yaw: Math.atan2(-x, z) * DEGREES * 0.88,
    pitch: pitch + Math.min(0, pitch + 10.5) * 0.14,
    roll: Math.atan2(ay, ax) * DEGREES,
  };
}

function along(mesh: Mesh, pairs: [number, number][]): Point {
  const sum: Point = [0, 0, 0];
  for (const [from, to] of pairs) {
    const [start, end] = [mesh(from), mesh(to)];
    sum[0] += end[0] - start[0];
    sum[1] += end[1] - start[1];
    sum[2] += end[2] - start[2];
  }
  return sum;
}
