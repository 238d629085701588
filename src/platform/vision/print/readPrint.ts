import {loadedOnce} from '../../workerCalls';
import type {TextLine} from '../codeLines/readCodeLines';
import finderUrl from '../networks/printFinder.bin?url';
import readerUrl from '../networks/printReader.bin?url';
import {loadNeuralNetwork, type NeuralNetwork} from '../neuralNetwork';
import {type CanvasContext, drawLevel, newCanvas, type OpenPhoto} from '../pictures';
import {findTextAreas} from './findTextAreas';

export const FINDER_SIDE = 960;
const LINE_HEIGHT = 48;
/** Lines are drawn wider by this: the reader needs more room between narrow letters, as in "Jamii". */
const STRETCH = 1.3;
/** The characters that the reader knows: those from the blank to "~". Before them comes its sign for "no character". */
const CHARACTERS = 95;

const loadFinder = loadedOnce(() => loadNeuralNetwork<'values'>(finderUrl));
const loadReader = loadedOnce(() => loadNeuralNetwork<'values'>(readerUrl));

/**
 * Counts the lines in the middle half of a form's photo, without reading them. The photo must be no larger than
 * `FINDER_SIDE`. Forms have lines all over, and the whole photo would take twice as long.
 */
export async function countLines(photo: OpenPhoto): Promise<number> {
  const middle = newCanvas(photo.width, Math.ceil(photo.height / 2));
  middle.drawImage(photo, 0, -photo.height / 4);
  return findAreas(await loadFinder(), middle.canvas).length;
}

/** Reads plain printed text. Words far apart on one row, as in a table, are lines of their own. */
export async function readPrint(photo: OpenPhoto): Promise<TextLine[]> {
  const [finder, reader] = await Promise.all([loadFinder(), loadReader()]);
  const lines: TextLine[] = [];
  for (const {left, angle, length, height} of findAreas(finder, photo)) {
    const scale = LINE_HEIGHT / height;
    const strip = newCanvas(Math.max(16, Math.ceil(length * scale * STRETCH)), LINE_HEIGHT);
    drawLevel(strip, photo, left, angle, {x: scale * STRETCH, y: scale});
    const text = spell(run(reader, strip)).trim();
    if (text) lines.push({text, y: left.y + (Math.sin(angle) * length) / 2});
  }
  return lines;
}

function findAreas(finder: NeuralNetwork<'values'>, photo: OpenPhoto) {
  const scale = Math.min(1, FINDER_SIDE / Math.max(photo.width, photo.height));
  const whole = (side: number) => Math.ceil((side * scale) / 32) * 32;
  const picture = newCanvas(whole(photo.width), whole(photo.height));
  picture.drawImage(photo, 0, 0, photo.width * scale, photo.height * scale);
  return findTextAreas(run(finder, picture), picture.canvas.width, scale);
}

function run(network: NeuralNetwork<'values'>, context: CanvasContext): Float32Array {
  const {data, width, height} = context.getImageData(0, 0, context.canvas.width, context.canvas.height);
  return network.run(new Float32Array(data), [1, height, width, 4]).values;
}

function spell(ratings: Float32Array): string {
  let [text, before] = ['', 0];
  for (let at = 0; at < ratings.length; at += 1 + CHARACTERS) {
    let best = 0;
    for (let kind = 1; kind <= CHARACTERS; kind++) if (ratings[at + kind]! > ratings[at + best]!) best = kind;
    if (best && best !== before) text += String.fromCharCode(31 + best);
    before = best;
  }
  return text;
}
