import {loadedOnce} from '../../workerCalls';
import {loadNetwork, type Network} from '../network';
import finderUrl from '../networks/codeFinder.bin?url';
import readerUrl from '../networks/codeReader.bin?url';
import {brightness, drawLevel, type Point, sheet} from '../pictures';

export interface TextLine {
  text: string;
  /** How far down the photo the line's middle lies, in pixels. */
  y: number;
}

const CHARACTERS = '<0123456789ABCDEFGHIJKLMNOPQRSTUVWXYZ';
/** At each step along a line the reader rates a gap and every character. */
const RATINGS = CHARACTERS.length + 1;
const FINDER_WIDTH = 320;
/** The finder draws six maps, one for each end of each line, at a quarter of its picture's size. */
const MAPS = 6;
const STRIP = {width: 640, height: 32, margin: 20};

const loadNetworks = loadedOnce(() =>
  Promise.all([loadNetwork<'values'>(finderUrl), loadNetwork<'values'>(readerUrl)]),
);

/** Reads the three code lines on the back of a card; none when the photo doesn't show them. */
export async function readCodeLines(photo: ImageBitmap): Promise<TextLine[]> {
  const [finder, reader] = await loadNetworks();
  const ends = findEnds(finder, photo);
  if (!ends) return [];
  const pixels = STRIP.width * STRIP.height;
  const strips = new Float32Array(ends.length * pixels);
  for (const [i, line] of ends.entries()) strips.set(cutStrip(photo, line), i * pixels);
  const {values} = reader.run(strips, [ends.length, STRIP.height, STRIP.width, 1]);
  const size = values.length / ends.length;
  const lines = ends.map(([left, right], i) => ({
    text: spell(values.subarray(i * size, (i + 1) * size)),
    y: (left.y + right.y) / 2,
  }));
  const areCodeLines =
    lines.every(({text}) => text.length > 20) && lines.some(({text}) => text.includes('<<'));
  return areCodeLines ? lines : [];
}

type Ends = [left: Point, right: Point];

function findEnds(finder: Network<'values'>, photo: ImageBitmap): Ends[] | null {
  const scale = FINDER_WIDTH / photo.width;
  const height = Math.ceil((photo.height * scale) / 16) * 16;
  const picture = sheet(FINDER_WIDTH, height);
  picture.drawImage(photo, 0, 0, FINDER_WIDTH, photo.height * scale);
  const {values} = finder.run(brightness(picture), [1, height, FINDER_WIDTH, 1]);
  const points = Array.from({length: MAPS}, (_, map) => peak(values, map, FINDER_WIDTH / 4));
  if (!points.every(point => point !== null)) return null;
  const [a, b, c, d, e, f] = points.map(({x, y}) => ({x: (x * 4) / scale, y: (y * 4) / scale}));
  return [
    [a!, b!],
    [c!, d!],
    [e!, f!],
  ];
}

/** The surest place of a map, or none when even that is less likely than not. */
function peak(values: Float32Array, map: number, width: number): Point | null {
  const rating = (cell: number) => values[cell * MAPS + map] ?? -9;
  let best = 0;
  for (let cell = 1; cell < values.length / MAPS; cell++) if (rating(cell) > rating(best)) best = cell;
  if (rating(best) < 0) return null;
  let [x, y, total] = [0, 0, 0];
  for (const down of [-1, 0, 1]) {
    for (const across of [-1, 0, 1]) {
      const weight = 1 / (1 + Math.exp(-rating(best + down * width + across)));
      x += weight * ((best % width) + across + 0.5);
      y += weight * (Math.floor(best / width) + down + 0.5);
      total += weight;
    }
  }
  return {x: x / total, y: y / total};
}

function cutStrip(photo: ImageBitmap, [left, right]: Ends): Float32Array {
  const strip = sheet(STRIP.width, STRIP.height);
  const [across, down] = [right.x - left.x, right.y - left.y];
  const scale = (STRIP.width - 2 * STRIP.margin) / Math.hypot(across, down);
  drawLevel(strip, photo, left, Math.atan2(down, across), {x: scale, y: scale}, STRIP.margin);
  return brightness(strip);
}

/** The steps between two gaps are one character. */
function spell(ratings: Float32Array): string {
  const steps = ratings.length / RATINGS;
  const best = (lowest: number, from: number, to: number) => {
    let [found, highest] = [lowest, Number.NEGATIVE_INFINITY];
    for (let kind = lowest; kind < RATINGS; kind++) {
      let sum = 0;
      for (let step = from; step < to; step++) sum += ratings[step * RATINGS + kind]!;
      if (sum > highest) [found, highest] = [kind, sum];
    }
    return found;
  };
  let [text, start] = ['', 0];
  for (let step = 0; step <= steps; step++) {
    if (step < steps && best(0, step, step + 1) > 0) continue;
    if (step > start) text += CHARACTERS[best(1, start, step) - 1];
    start = step + 1;
  }
  return text;
}
