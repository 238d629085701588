import type {Point} from '../pictures';

/** A piece of text: where it starts (half way up), which way it runs, and how large it is. */
export interface TextArea {
  left: Point;
  angle: number;
  length: number;
  height: number;
}

const LIKELY = 0.3;
const MIN_PIXELS = 20;

/**
 * Finds the pieces of text in a photo by a map of where text is likely, which is `scale` times as large as the photo.
 */
export function findTextAreas(map: Float32Array, width: number, scale: number): TextArea[] {
  return spots(map, width)
    .filter(spot => spot.length > MIN_PIXELS)
    .map(spot => outline(spot, width, scale));
}

/** Groups neighbouring pixels where text is likely. */
function spots(map: Float32Array, width: number): number[][] {
  const unvisited = Uint8Array.from(map, likelihood => Number(likelihood > LIKELY));
  const found: number[][] = [];
  for (let start = unvisited.indexOf(1); start >= 0; start = unvisited.indexOf(1, start)) {
    const spot = [start];
    unvisited[start] = 0;
    for (const pixel of spot) {
      for (const next of [pixel - width, pixel - 1, pixel + 1, pixel + width]) {
        if (!unvisited[next]) continue;
        unvisited[next] = 0;
        spot.push(next);
      }
    }
    found.push(spot);
  }
  return found;
}

/** Returns the box around a spot, turned like its text, and enlarged because the map marks only a text's middle. */
function outline(spot: number[], width: number, scale: number): TextArea {
  const points = spot.map(pixel => ({x: pixel % width, y: Math.floor(pixel / width)}));
  const mean = (value: (point: Point) => number) =>
    points.reduce((sum, point) => sum + value(point), 0) / points.length;
  const [x, y] = [mean(point => point.x), mean(point => point.y)];
  const angle = Math.atan2(
    mean(point => (point.x - x) * (point.y - y)),
    mean(point => (point.x - x) ** 2),
  );
  const [cos, sin] = [Math.cos(angle), Math.sin(angle)];
  const range = (place: (point: Point) => number) => {
    let [low, high] = [0, 0];
    for (const point of points) [low, high] = [Math.min(low, place(point)), Math.max(high, place(point))];
    return [low, high] as const;
  };
  const [start, end] = range(point => (point.x - x) * cos + (point.y - y) * sin);
  const [top, bottom] = range(point => (point.y - y) * cos - (point.x - x) * sin);
  const [length, height] = [end - start + 1, bottom - top + 1];
  const margin = (0.75 * length * height) / (length + height);
  const [along, down] = [start - margin, (top + bottom) / 2];
  return {
    left: {
      x: (x + 0.5 + along * cos - down * sin) / scale,
      y: (y + 0.5 + along * sin + down * cos) / scale,
    },
    angle,
    length: (length + 2 * margin) / scale,
    height: (height + 2 * margin) / scale,
  };
}
