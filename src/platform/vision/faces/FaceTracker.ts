import {cutLevel, type GreyPicture} from '../codeLines/GreyPicture';
import finderUrl from '../networks/faceFinder.bin?url';
import meshUrl from '../networks/faceMesh.bin?url';
import leftEyeUrl from '../networks/leftEye.bin?url';
import rightEyeUrl from '../networks/rightEye.bin?url';
import {loadNeuralNetwork, type NeuralNetwork} from '../neuralNetwork';
import type {Point as Place} from '../pictures';
import {eyesOpen, lidGap} from './eyeOpenness';
import {type DetectedFace, headAngles, type Point} from './headAngles';

/** A square of the picture, turned so that the face in it stands upright. */
interface Region {
  x: number;
  y: number;
  size: number;
  angle: number;
}

interface Track {
  id: number;
  region: Region;
}

const MAX_FACES = 3;
/** Searching the whole picture takes longer than following a known face, and a blink could be missed meanwhile. */
const MS_BETWEEN_SEARCHES = 1000;
const MAX_GAP_MS = 700;
/** Below this `maxDim`, the portrait on an ID card isn't looked for. It's a sixth as wide as the face beside it. */
const MIN_SIDE_FOR_PORTRAITS = 600;
/** Side of the square that the finder and the mesh read. */
const SIDE = 192;
/** The finder answers once for each cell of a grid this wide. */
const CELLS = 48;
/** A darker face is lightened until it is this bright, from 0 (black) to 1. */
const BRIGHT_ENOUGH = 0.35;
/** In a face darker than this, the camera's noise is stronger than the lids' edges. */
const NOISY = 0.12;
/** How finely brightness is told apart when a face is lightened. */
const SHADES = 2000;

/** Follows each face from picture to picture and searches the whole picture only now and then. */
export class FaceTracker {
  private picture: GreyPicture = {light: new Uint8Array(), stride: 0, width: 0, height: 0};
  /** The networks' input. They can share this memory, because each network copies its input. */
  private readonly light = new Float32Array(SIDE * SIDE);
  private readonly colours = new Float32Array(SIDE * SIDE * 3);
  private findsPortraits = false;
  /**
   * True if the last search for a portrait lightened the picture. Every second one does: lightening shows a portrait in the
   * dark, but hides one on a bright card before a dark wall. Trying both at once would take a slow phone too long.
   */
  private lightensPortraits = true;
  private tracks: Track[] = [];
  private lastPictureAt = 0;
  private lastSearchAt = 0;
  private nextId = 1;

  private constructor(
    private readonly finder: NeuralNetwork<'boxes' | 'scores'>,
    private readonly mesh: NeuralNetwork<'points' | 'features' | 'face'>,
    private readonly leftEye: NeuralNetwork<'lids'>,
    private readonly rightEye: NeuralNetwork<'lids'>,
  ) {}

  static async load(): Promise<FaceTracker> {
    const networks = await Promise.all([
      loadNeuralNetwork(finderUrl),
      loadNeuralNetwork(meshUrl),
      loadNeuralNetwork(leftEyeUrl),
      loadNeuralNetwork(rightEyeUrl),
    ]);
    return new FaceTracker(...networks);
  }

  /**
   * Finds the faces in a picture. `maxDim` doesn't make the picture smaller. But if `maxDim` is small, the portrait on
   * an ID card isn't looked for.
   */
  detect(picture: GreyPicture, maxDim = Infinity): DetectedFace[] {
    const {width, height} = this.picture;
    // Known places mean nothing in a picture of another size.
    if (picture.width !== width || picture.height !== height) this.tracks = [];
    this.picture = picture;
    this.findsPortraits = maxDim >= MIN_SIDE_FOR_PORTRAITS;

    const now = performance.now();
    // A picture that comes late may show something quite different from the one before.
    const isDue = now - this.lastSearchAt > MS_BETWEEN_SEARCHES || now - this.lastPictureAt > MAX_GAP_MS;
    this.lastPictureAt = now;
    const known = this.tracks;
    const followed = isDue ? [] : this.readAll(known);
    return followed.length < Math.max(1, known.length) ? this.readAll(this.search(known), true) : followed;
  }

  private readAll(tracks: Track[], areFound = false): DetectedFace[] {
    this.tracks = [];
    const faces: DetectedFace[] = [];
    for (const {id, region} of tracks) {
      if (faces.length === MAX_FACES) break;
      let seen = this.read(region);
      // A face that was just found, or has moved far, is read more precisely from the middle of its square.
      if (seen && (areFound || distance(seen.region, region) > region.size * 0.08))
        seen = this.read(seen.region);
      if (!seen || this.tracks.some(track => sameFace(track.region, seen.region))) continue;
      this.tracks.push({id, region: seen.region});
      faces.push({...seen.face, trackingId: id});
    }
    return faces;
  }

  /** Searches the whole picture. Known faces that the search misses are kept. */
  private search(known: Track[]): Track[] {
    this.lastSearchAt = performance.now();
    const found = this.find().map(region => ({
      id: known.find(track => sameFace(track.region, region))?.id ?? this.nextId++,
      region,
    }));
    return [...found, ...known.filter(({id}) => !found.some(track => track.id === id))];
  }

  /** Searches the whole picture; the surest faces come first. */
  private find(): Region[] {
    const {width, height} = this.picture;
    const size = Math.max(width, height);
    const middle = {x: width / 2, y: height / 2, angle: 0};
    const isLarge = (region: Region) => region.size > size / 3;
    // A region is half as wide again as its face. If less of it is in the picture, an eye or the mouth is probably not.
    const isMostlyInside = ({x, y, size: side}: Region) =>
      Math.min(x, width - x, y) > side * 0.14 && height - y > side * 0.18 && side < 2 * width;
    let found = this.findIn({...middle, size});
    // The finder misses a face that fills its square, and many dim ones. It finds them in a larger square. But there, what
    // is small is seldom a face, and the finder completes faces that are cut off by the picture's edge.
    if (!found.some(isLarge)) {
      const near = this.findIn({...middle, size: size * 2}).filter(
        face => isLarge(face) && isMostlyInside(face),
      );
      found = distinct([...near, ...found]);
    }
    const [face] = found;
    if (!face || found.length > 1 || !this.findsPortraits) return found;
    this.lightensPortraits = !this.lightensPortraits;
    const beside = [-1, 1].flatMap(side => {
      const square = {x: face.x + side * face.size, y: face.y, size: face.size * 1.5, angle: 0};
      return this.findIn(square, this.lightensPortraits);
    });
    return distinct([face, ...beside]);
  }

  /** Searches a square of the picture. */
  private findIn(whole: Region, lightens = false): Region[] {
    const {size} = whole;
    const {colours} = this.cut(whole, 'finder', lightens);
    const {boxes, scores} = this.finder.run(colours, [1, SIDE, SIDE, 3]);
    const found: (Region & {score: number})[] = [];
    scores.forEach((score, cell) => {
      if (score < 0) return; // probably no face
      // Measured from the middle of the cell: the box (0 to 3), the right eye (4, 5), the left eye (6, 7) and more.
      const value = (i: number) => boxes[cell * 16 + i] ?? 0;
      found.push({
        score,
        x: whole.x + (value(0) / SIDE + ((cell % CELLS) + 0.5) / CELLS - 0.5) * size,
        y: whole.y + (value(1) / SIDE + (Math.floor(cell / CELLS) + 0.5) / CELLS - 0.5) * size,
        size: (Math.max(value(2), value(3)) / SIDE) * size * 1.5,
        angle: Math.atan2(value(7) - value(5), value(6) - value(4)),
      });
    });
    found.sort((a, b) => b.score - a.score);
    return distinct(found);
  }

  private read(region: Region): {region: Region; face: Omit<DetectedFace, 'trackingId'>} | null {
    const {colours, isLightened} = this.cut(region, 'mesh', true);
    const {points, features, face} = this.mesh.run(colours, [1, SIDE, SIDE, 3]);
    if ((face[0] ?? 0) < 0) return null;
    const scale = region.size / SIDE;
    const [cos, sin] = [Math.cos(region.angle) * scale, Math.sin(region.angle) * scale];
    const inCut = (i: number): Point => [points[i * 3] ?? 0, points[i * 3 + 1] ?? 0, points[i * 3 + 2] ?? 0];
    const mesh = (i: number): Point => {
      const [x, y, z] = inCut(i);
      const [right, down] = [x - SIDE / 2, y - SIDE / 2];
      return [region.x + right * cos - down * sin, region.y + right * sin + down * cos, z * scale];
    };
    const all = Array.from({length: points.length / 3}, (_, i) => mesh(i));
    const [xs, ys] = [all.map(([x]) => x), all.map(([, y]) => y)];
    const [x, y] = [Math.min(...xs), Math.min(...ys)];
    const [width, height] = [Math.max(...xs) - x, Math.max(...ys) - y];
    const [rightCorner, leftCorner] = [mesh(33), mesh(263)];
    return {
      region: {
        x: x + width / 2,
        y: y + height / 2,
        size: Math.max(width, height) * 1.5,
        angle: Math.atan2(leftCorner[1] - rightCorner[1], leftCorner[0] - rightCorner[0]),
      },
      face: {
        x,
        y,
        width,
        height,
        ...headAngles(mesh),
        ...eyesOpen(
          lidGap(this.leftEye, features, inCut),
          lidGap(this.rightEye, features, inCut),
          isLightened,
        ),
      },
    };
  }

  /**
   * Returns a region as a network's input, and whether it was too dark and had to be lightened. The networks expect
   * colours, but grey is enough by day. In grey, the closed eyes of a lightened face often look open. So all but black and
   * white becomes brown there, like skin. By day, this would let a photo that goes out of focus pass for a blink.
   */
  private cut({x, y, size, angle}: Region, network: 'finder' | 'mesh', lightens: boolean) {
    const [right, down] = [(Math.cos(angle) * size) / 2, (Math.sin(angle) * size) / 2];
    const ends: [Place, Place] = [
      {x: x - right, y: y - down},
      {x: x + right, y: y + down},
    ];
    const {light, colours} = this;
    light.fill(0);
    // Faces need no more samples: with more, this would take as long as the network itself.
    cutLevel(this.picture, ends, {width: SIDE, height: SIDE, margin: 0, mostSamples: 2}, light);
    const isMesh = network === 'mesh';
    // The finder also looks for portraits, which are too small to be smoothed.
    if (isMesh && middleOf(light).mean < NOISY) smooth(light);
    const isLightened = lightens && lighten(light);
    const isBrown = isMesh && isLightened;
    for (let from = 0, to = 0; from < light.length; from++) {
      const shade = light[from]!;
      const grey = isMesh ? shade : shade * 2 - 1; // the finder's black is -1
      colours[to++] = isBrown ? shade * (2 - shade) : grey;
      colours[to++] = grey;
      colours[to++] = isBrown ? shade ** 2 : grey;
    }
    return {colours, isLightened};
  }
}

/**
 * Lightens a square whose middle is dark. By lamplight or before a bright window, the networks would take the closed
 * eyes of a dark face for open ones, and miss the portrait on a card. Returns whether the middle was dark.
 */
function lighten(square: Float32Array): boolean {
  const {mean, darkest} = middleOf(square);
  if (mean >= BRIGHT_ENOUGH) return false;
  // A window behind the face lays a haze over it, so that nothing in it is black.
  const black = darkest * 0.9;
  const power = Math.log(BRIGHT_ENOUGH) / Math.log((mean - black) / (1 - black));
  // Raising each pixel to this power would take a quarter as long as the network itself.
  const lightened = new Float32Array(SHADES + 1);
  for (let i = 0; i <= SHADES; i++) lightened[i] = (Math.max(0, i / SHADES - black) / (1 - black)) ** power;
  for (let i = 0; i < square.length; i++) square[i] = lightened[Math.round(square[i]! * SHADES)]!;
  return true;
}

function middleOf(square: Float32Array) {
  const [start, end] = [SIDE / 3, (SIDE * 2) / 3];
  let [sum, darkest] = [0, 1];
  for (let row = start; row < end; row++) {
    for (let column = start; column < end; column++) {
      const light = square[row * SIDE + column]!;
      sum += light;
      darkest = Math.min(darkest, light);
    }
  }
  return {mean: sum / (end - start) ** 2, darkest};
}

/** Mixes each pixel with its neighbours, twice. The finer blur of `sharpen.ts` would be too slow for every frame. */
function smooth(square: Float32Array): void {
  for (const step of [1, SIDE, 1, SIDE]) {
    const before = square.slice();
    for (let i = step; i < square.length - step; i++) {
      square[i] = (before[i - step]! + 2 * before[i]! + before[i + step]!) / 4;
    }
  }
}

/** Returns the first regions, without those that show the same face as an earlier one. */
function distinct(regions: Region[]): Region[] {
  return regions
    .filter((region, i) => !regions.slice(0, i).some(earlier => sameFace(earlier, region)))
    .slice(0, MAX_FACES);
}

function sameFace(a: Region, b: Region): boolean {
  return distance(a, b) < Math.min(a.size, b.size) * 0.5;
}

function distance(a: Region, b: Region): number {
  return Math.hypot(a.x - b.x, a.y - b.y);
}
