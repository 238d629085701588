import type {FaceHint} from './faceHint';

/** How many frames of the camera have shown a good face, or none. */
export interface FrameCounts {
  /** Good frames in a row. When the server checks them, a bad frame takes one away instead of all. */
  good: number;
  withoutFace: number;
  /** True if the phone didn't find the face: the server looks for it as long as the camera stays on. */
  isByServer: boolean;
}

export const NO_FRAMES: FrameCounts = {good: 0, withoutFace: 0, isByServer: false};

interface NextStep {
  counts: FrameCounts;
  /** Take the photo after this many milliseconds. */
  captureInMs?: number;
  /** Cancel the photo that is due. */
  cancelsPhoto?: boolean;
}

const GOOD_FRAMES = 3;
const FRAMES_WITHOUT_FACE = 25;
const GOOD_FRAMES_BY_SERVER = 4;

export function afterPhoneCheck(counts: FrameCounts, hint: FaceHint): NextStep {
  const withoutFace = hint === 'none' ? counts.withoutFace + 1 : 0;
  if (hint === 'ok') {
    const good = counts.good + 1;
    return {counts: {...counts, good, withoutFace}, captureInMs: good >= GOOD_FRAMES ? 700 : undefined};
  }
  const isByServer = counts.isByServer || withoutFace >= FRAMES_WITHOUT_FACE;
  // People blink, so closed eyes don't cancel the photo.
  return {counts: {good: 0, withoutFace, isByServer}, cancelsPhoto: hint !== 'eyes'};
}

export function afterServerCheck(counts: FrameCounts, hasFace: boolean): NextStep {
  const good = hasFace ? counts.good + 1 : Math.max(0, counts.good - 1);
  return {
    counts: {...counts, good},
    captureInMs: hasFace && good >= GOOD_FRAMES_BY_SERVER ? 2000 : undefined,
  };
}
