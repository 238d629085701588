import {loadedOnce} from '../../workerCalls';
import finderUrl from '../networks/codeFinder.bin?url';
import readerUrl from '../networks/codeReader.bin?url';
import {loadNeuralNetwork, type NeuralNetwork} from '../neuralNetwork';
import type {Point} from '../pictures';
import {cutLevel, type GreyPicture, shrink} from './GreyPicture';
import type {LikelyCharacter} from './LineRatings';
import {sharpen} from './sharpen';
import {spellLine} from './spellLine';

export interface TextLine {
  text: string;
  /** How far down the photo the line's middle lies, in pixels. */
  y: number;
}

/** The finder gets the photo this wide. It knows only cards that fill most of this width. */
const FINDER_WIDTH = 320;
/** A photo's width divided by its height. In wider photos, the card may fill only a third of the width. */
const WIDE_SHAPE = 1.6;
/** The finder returns six heatmaps, one for each end of each line, at a quarter of its picture's size. */
const MAPS = 6;
/** This limit is low, because the end of a blurred line is uncertain. The reader notices if there are no lines. */
const MIN_RATING = -1.5;
const ROWS = [0, 1, 2] as const;
/** How far the reader must prefer its characters to others. */
const MIN_LEAD = {
  /** For most characters of a line. On anything but code lines, the reader hardly prefers any. */
  line: 5,
  /** For each character. Below this, the line is read again from a sharper picture. */
  certain: 7,
  /** For each character of the card's number and of the names. */
  exact: 2.5,
};
const STRIP = {width: 640, height: 32, margin: 20};

const loadNetworks = loadedOnce(() =>
  Promise.all([loadNeuralNetwork<'values'>(finderUrl), loadNeuralNetwork<'values'>(readerUrl)]),
);

/** Reads the three code lines on the back of a card; none when the photo doesn't show them. */
export async function readCodeLines(photo: GreyPicture): Promise<TextLine[]> {
  const networks = await loadNetworks();
  let lines = findLines(photo, FINDER_WIDTH, networks);
  if (photo.width > WIDE_SHAPE * photo.height && certaintyOf(lines) < MIN_LEAD.certain) {
    // The card may be too small for the finder.
    const enlarged = findLines(photo, 2 * FINDER_WIDTH, networks);
    if (certaintyOf(enlarged) > certaintyOf(lines)) lines = enlarged;
  }
  return lines.flatMap(({characters, y}, row) => {
    // Check digits miss some misread card numbers, and nothing reveals a misread name.
    const cardNumber = row === 0 ? characters.slice(5, 15) : [];
    const names = row === 2 ? characters : [];
    if ([...cardNumber, ...names].some(({lead}) => lead < MIN_LEAD.exact)) return [];
    return {text: characters.map(({character}) => character).join(''), y};
  });
}

interface LikelyLine {
  characters: LikelyCharacter[];
  y: number;
}

/** Looks for the lines in a copy of the photo that is `width` pixels wide, and reads them in the photo itself. */
function findLines(
  photo: GreyPicture,
  width: number,
  [finder, reader]: [NeuralNetwork<'values'>, NeuralNetwork<'values'>],
): LikelyLine[] {
  const ends = findEnds(finder, photo, width);
  if (!ends) return [];
  const strips = ends.map(line => cutStrip(photo, line));
  let lines = spellAll(reader, strips);
  if (!lines.every(line => medianLead(line) > MIN_LEAD.line)) return [];
  if (lines.some(line => lowestLead(line) < MIN_LEAD.certain)) {
    const sharper = spellAll(
      reader,
      strips.map(strip => sharpen(strip, STRIP.width)),
    );
    lines = lines.map((line, row) => (lowestLead(sharper[row]!) > lowestLead(line) ? sharper[row]! : line));
  }
  return lines.map((characters, row) => {
    const [left, right] = ends[row]!;
    return {characters, y: (left.y + right.y) / 2};
  });
}

function spellAll(reader: NeuralNetwork<'values'>, strips: Float32Array[]) {
  const input = new Float32Array(strips.length * STRIP.width * STRIP.height);
  for (const [row, strip] of strips.entries()) input.set(strip, row * strip.length);
  const {values} = reader.run(input, [strips.length, STRIP.height, STRIP.width, 1]);
  const size = values.length / strips.length;
  return ROWS.map(row => spellLine(values.subarray(row * size, (row + 1) * size), row));
}

const leadsOf = (line: LikelyCharacter[]) => line.map(({lead}) => lead).sort((a, b) => a - b);
const lowestLead = (line: LikelyCharacter[]) => leadsOf(line)[0] ?? 0;
const medianLead = (line: LikelyCharacter[]) => leadsOf(line)[line.length >> 1]!;
const certaintyOf = (lines: LikelyLine[]) => lowestLead(lines.flatMap(({characters}) => characters));

type Ends = [left: Point, right: Point];

function findEnds(finder: NeuralNetwork<'values'>, photo: GreyPicture, width: number): Ends[] | null {
  const scale = width / photo.width;
  const height = Math.ceil((photo.height * scale) / 16) * 16;
  const input = new Float32Array(width * height);
  shrink(photo, width, input);
  const {values} = finder.run(brightened(input, width), [1, height, width, 1]);
  const points = Array.from({length: MAPS}, (_, map) => peak(values, map, width / 4));
  if (!points.every(point => point !== null)) return null;
  const [a, b, c, d, e, f] = points.map(({x, y}) => ({x: (x * 4) / scale, y: (y * 4) / scale}));
  return [
    [a!, b!],
    [c!, d!],
    [e!, f!],
  ];
}

/**
 * Returns a dim picture as bright as by day, because the networks were trained on such pictures. The card's paper sets the
 * brightness: it fills the middle, while a lamp, a window or a dark table may be at the sides.
 */
function brightened(picture: Float32Array, width: number): Float32Array {
  const middle: number[] = [];
  // Some pixels are enough to tell how bright the paper is.
  for (let i = picture.length >> 2; i < picture.length * 0.75; i += 31) {
    if (Math.abs((i % width) / width - 0.5) < 0.25) middle.push(picture[i]!);
  }
  middle.sort((a, b) => a - b);
  const paper = Math.max(0.02, middle[Math.floor(0.8 * middle.length)]!);
  const gain = 0.7 / paper;
  return gain > 1 ? picture.map(grey => Math.min(1, grey * gain)) : picture;
}

/** Returns the likeliest place in a heatmap, or null. */
function peak(values: Float32Array, map: number, width: number): Point | null {
  const rating = (cell: number) => values[cell * MAPS + map] ?? -9;
  let best = 0;
  for (let cell = 1; cell < values.length / MAPS; cell++) if (rating(cell) > rating(best)) best = cell;
  if (rating(best) < MIN_RATING) return null;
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

function cutStrip(photo: GreyPicture, ends: Ends): Float32Array {
  const strip = new Float32Array(STRIP.width * STRIP.height);
  cutLevel(photo, ends, STRIP, strip);
  return brightened(strip, STRIP.width);
}
