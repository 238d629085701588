import type {Looks} from './people';
import {ellipsoid, rod, type Shape, smoothSubtract, smoothUnion} from './shapes';

/** The left eyeball; the right one mirrors it. */
export const EYE = {x: 0.32, y: 0, z: 0.6, radius: 0.155};
/** Half of an eye's width, from corner to corner. */
export const EYE_WIDTH = 0.15;

/** How far a lid's edge lies above the eye's middle, `across` going from the inner corner at -1 to the outer at 1. */
export function lidEdge(lid: 'upper' | 'lower' | 'shut', across: number): number {
  const arch = 1 - across * across;
  const heights = {upper: 0.06 * arch ** 0.7, lower: -0.04 * arch ** 0.8, shut: -0.028 * arch};
  return heights[lid] + 0.01 * across;
}

/** How far the mouth rises towards its corners. */
export function smile(x: number): number {
  return x * x * 0.42;
}

/** The head without hair, ears and neck: it looks along z, its eyes at y = 0. */
export function face({jawWidth, noseWidth, lipHeight}: Looks): Shape {
  const skull = ellipsoid([0, 0.36, -0.09], [0.74, 0.8, 0.85]);
  const forehead = ellipsoid([0, 0.42, 0.4], [0.5, 0.36, 0.35]);
  const front = ellipsoid([0, -0.2, 0.15], [0.66, 0.9, 0.66]);
  const jaw = rod([0.4 * jawWidth, -0.56, 0.02], [0.1, -0.96, 0.56], 0.15, 0.15);
  const chin = ellipsoid([0, -0.97, 0.66], [0.17 * jawWidth, 0.14, 0.17]);
  const cheek = ellipsoid([0.4, -0.27, 0.54], [0.2, 0.16, 0.18]);
  const brow = rod([0.12, 0.2, 0.74], [0.46, 0.2, 0.56], 0.08);
  const socket = ellipsoid([0.32, 0.01, 0.86], [0.21, 0.13, 0.13]);
  const lid = ellipsoid([EYE.x, EYE.y, EYE.z], [EYE.radius + 0.02, EYE.radius + 0.02, EYE.radius + 0.02]);
  const bridge = rod([0, 0.12, 0.76], [0, -0.34, 0.86], 0.05, 0.09);
  const tip = ellipsoid([0, -0.41, 0.9], [0.125 * noseWidth, 0.1, 0.11]);
  const wing = ellipsoid([0.13 * noseWidth, -0.44, 0.82], [0.08 * noseWidth, 0.075, 0.1]);
  const nostril = ellipsoid([0.075 * noseWidth, -0.53, 0.89], [0.045 * noseWidth, 0.035, 0.05]);
  const muzzle = ellipsoid([0, -0.68, 0.58], [0.36, 0.26, 0.28]);
  const upperLip = ellipsoid([0, -0.645, 0.84], [0.26, 0.075 * lipHeight, 0.09]);
  const lowerLip = ellipsoid([0, -0.765, 0.83], [0.22, 0.085 * lipHeight, 0.1]);
  const mouthLine = ellipsoid([0, -0.7, 0.97], [0.3, 0.012, 0.07]);
  return (side, y, z) => {
    const x = Math.abs(side);
    let distance = smoothUnion(skull(x, y, z), front(x, y, z), 0.3);
    distance = smoothUnion(distance, forehead(x, y, z), 0.2);
    distance = smoothUnion(distance, jaw(x, y, z), 0.25);
    distance = smoothUnion(distance, chin(x, y, z), 0.2);
    distance = smoothUnion(distance, cheek(x, y, z), 0.22);
    distance = smoothUnion(distance, brow(x, y, z), 0.14);
    distance = smoothUnion(distance, muzzle(x, y, z), 0.2);
    distance = smoothSubtract(distance, socket(x, y, z), 0.12);
    distance = smoothUnion(distance, lid(x, y, z), 0.05);
    distance = smoothUnion(distance, bridge(x, y, z), 0.15);
    distance = smoothUnion(distance, tip(x, y, z), 0.06);
    distance = smoothUnion(distance, wing(x, y, z), 0.05);
    distance = smoothSubtract(distance, nostril(x, y, z), 0.03);
    // The mouth bends around the teeth.
    const [level, bend] = [y - smile(x), z + x * x * 1.6];
    distance = smoothUnion(distance, upperLip(x, level, bend), 0.05);
    distance = smoothUnion(distance, lowerLip(x, level, bend), 0.05);
    return smoothSubtract(distance, mouthLine(x, level, bend), 0.035);
  };
}
