import type {NeuralNetwork} from '../neuralNetwork';
import type {Mesh, Point} from './headAngles';

/** The mesh network's features are a grid over its picture. Each cell is four pixels wide and has `DEPTH` numbers. */
const GRID = 48;
const DEPTH = 32;
/** The width of the eye network's input, and of the grid in which it places the lids. */
const INPUT_SIDE = 16;
const OUTPUT_SIDE = 64;

/**
 * Returns how wide the gap between an eye's lids is, compared with the eye's size. The eye's outline has 9 points from
 * corner to corner along the lower lid, then 7 along the upper lid, then those around both.
 */
export function lidGap(eye: NeuralNetwork<'lids'>, features: Float32Array, mesh: Mesh): number {
  const around = eye.outline.map(i => mesh(i).map(x => x / 4) as Point);
  const [rightCorner, leftCorner] = [mesh(33), mesh(263)];
  const [outer, inner] = [around[0], around[8]] as [Point, Point];
  const flip = eye.outline[0] === 33 ? 1 : -1;
  const angle = Math.atan2((inner[1] - outer[1]) * flip, (inner[0] - outer[0]) * flip);
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];

  const xs = around.map(([x, y]) => x * cos + y * sin);
  const ys = around.map(([x, y]) => y * cos - x * sin);
  const [left, right, top, bottom] = [Math.min(...xs), Math.max(...xs), Math.min(...ys), Math.max(...ys)];
  const [wide, high] = [(right - left) * 1.5, (bottom - top) * 1.5];

  const part = new Float32Array(INPUT_SIDE * INPUT_SIDE * DEPTH);
  for (let row = 0; row < INPUT_SIDE; row++) {
    for (let column = 0; column < INPUT_SIDE; column++) {
      const x = (left + right) / 2 + ((column + 0.5) / INPUT_SIDE - 0.5) * wide;
      const y = (top + bottom) / 2 + ((row + 0.5) / INPUT_SIDE - 0.5) * high;
      const place = (row * INPUT_SIDE + column) * DEPTH;
      sample(features, x * cos - y * sin - 0.5, x * sin + y * cos - 0.5, part.subarray(place, place + DEPTH));
    }
  }

  const {lids} = eye.run(part, [1, INPUT_SIDE, INPUT_SIDE, DEPTH]);
  const value = (i: number) => lids[i] ?? 0;
  const distance = (a: number, b: number) => {
    const [across, up] = [value(a * 2) - value(b * 2), value(a * 2 + 1) - value(b * 2 + 1)];
    return (Math.hypot(across * wide, up * high) * 4) / OUTPUT_SIDE;
  };
  let gap = 0;
  for (let i = 1; i < 8; i++) gap += distance(i, i + 8) / 7;
  // Eyes differ in shape, and a turned eye looks narrow. So the gap is compared with both the eye's own width and the
  // distance of the outer corners.
  const corners = Math.hypot(...leftCorner.map((x, axis) => x - (rightCorner[axis] ?? 0)));
  return gap / Math.sqrt(distance(0, 8) * corners);
}

/**
 * Returns how open both eyes are, from 0 to 1. In a face that had to be lightened, a single eye is often misread. People
 * blink with both, so the gap of the other eye then counts for a quarter. If it counted for more, a waved photo of narrow
 * eyes could pass for a blink.
 */
export function eyesOpen(leftGap: number, rightGap: number, isLightened: boolean) {
  const otherShare = isLightened ? 0.25 : 0;
  const openness = (own: number, other: number) =>
    Math.min(1, Math.max(0, ((1 - otherShare) * own + otherShare * other - 0.04) / 0.08));
  return {leftEyeOpen: openness(leftGap, rightGap), rightEyeOpen: openness(rightGap, leftGap)};
}

/** Writes the features at a place between four cells, as their weighted average. Outside the grid, it writes nothing. */
function sample(features: Float32Array, x: number, y: number, to: Float32Array): void {
  if (x < 0 || y < 0 || x > GRID - 1 || y > GRID - 1) return;
  const [column, row] = [Math.min(Math.floor(x), GRID - 2), Math.min(Math.floor(y), GRID - 2)];
  const [right, down] = [x - column, y - row];
  const corners = [
    [0, (1 - right) * (1 - down)],
    [1, right * (1 - down)],
    [GRID, (1 - right) * down],
    [GRID + 1, right * down],
  ] as const;
  for (const [cell, share] of corners) {
    const from = (row * GRID + column + cell) * DEPTH;
    for (let i = 0; i < DEPTH; i++) to[i] = (to[i] ?? 0) + (features[from + i] ?? 0) * share;
  }
}
