import type {DetectedFace} from '../../core/camera/visionBridge';

/** The rules for a selfie that shows the member with her card beside her face, both held still. */
export const FRAMING = {
  /** The member's face is at least this much of the picture's width. */
  minMemberShare: 0.12,
  /**
   * A second face at least this wide, compared with the member's, is another person and not the portrait on a
   * card.
   */
  maxCardRatio: 0.6,
  /** The photo is taken once face and card have been held still for this long. */
  steadyMs: 600,
  /** The most that a still face moves between two frames, as a share of the picture's width. */
  maxMove: 0.05,
  /** The most that a still face grows or shrinks between two frames, as a share of its width. */
  maxResize: 0.22,
  /** After a longer gap between two good frames, counting starts again: face or card may have moved meanwhile. */
  staleMs: 900,
  /** If the phone misses face or card for no longer than this, they still count as held still. */
  graceMs: 350,
};

export type FaceBox = Pick<DetectedFace, 'x' | 'y' | 'width' | 'height'>;

export interface Frame {
  /** When the frame was taken, in milliseconds. */
  t: number;
  imageWidth: number;
  imageHeight: number;
  faces: readonly FaceBox[];
}

export interface Framing {
  state: 'no-face' | 'too-far' | 'extra-face' | 'ready' | 'face-only';
  member: FaceBox | null;
  /** The portrait on the card. */
  card: FaceBox | null;
  faces: number;
}

const area = ({width, height}: FaceBox) => width * height;
const widthOf = ({imageWidth}: Frame) => (imageWidth > 0 ? imageWidth : 1);

export function classifyFrame(frame: Frame): Framing {
  const validFaces = frame.faces.filter(({width, height}) => width > 0 && height > 0);
  const [member = null, ...others] = validFaces.sort((a, b) => area(b) - area(a));
  const result = (state: Framing['state'], card: FaceBox | null = null) => ({
    state,
    member,
    card,
    faces: validFaces.length,
  });
  if (!member) return result('no-face');
  if (member.width / widthOf(frame) < FRAMING.minMemberShare) return result('too-far');
  if (others.some(({width}) => width >= FRAMING.maxCardRatio * member.width)) return result('extra-face');
  return others[0] ? result('ready', others[0]) : result('face-only');
}

function isSteady(a: FaceBox, b: FaceBox, imageWidth: number) {
  const dx = a.x + a.width / 2 - (b.x + b.width / 2);
  const dy = a.y + a.height / 2 - (b.y + b.height / 2);
  const larger = Math.max(a.width, b.width, 1);
  return (
    Math.hypot(dx, dy) / imageWidth <= FRAMING.maxMove &&
    Math.abs(a.width - b.width) / larger <= FRAMING.maxResize
  );
}

export interface SteadyResult {
  framing: Framing;
  /** For how many milliseconds face and card have been in view and still. */
  steadyFor: number;
  ready: boolean;
}

/** Compares each frame with the one before, to tell how long face and card have been held still. */
export class SteadyFraming {
  private lastReady: {framing: Framing; t: number; imageWidth: number} | null = null;
  private steadySince: number | null = null;

  push(frame: Frame): SteadyResult {
    const framing = classifyFrame(frame);
    const {t} = frame;
    if (framing.state !== 'ready') {
      if (!this.lastReady || t - this.lastReady.t > FRAMING.graceMs) this.reset();
      return {framing, steadyFor: 0, ready: false};
    }
    const imageWidth = widthOf(frame);
    if (this.steadySince === null || !this.isStillSteady(framing, t, imageWidth)) this.steadySince = t;
    this.lastReady = {framing, t, imageWidth};
    const steadyFor = t - this.steadySince;
    return {framing, steadyFor, ready: steadyFor >= FRAMING.steadyMs};
  }

  reset() {
    this.lastReady = null;
    this.steadySince = null;
  }

  private isStillSteady({member, card}: Framing, t: number, imageWidth: number) {
    const last = this.lastReady;
    return (
      last !== null &&
      t - last.t <= FRAMING.staleMs &&
      last.imageWidth === imageWidth &&
      isSteady(last.framing.member!, member!, imageWidth) &&
      isSteady(last.framing.card!, card!, imageWidth)
    );
  }
}
