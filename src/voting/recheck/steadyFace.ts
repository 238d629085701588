import type {FaceHint} from './faceHint';

/** What has been seen of the face so far. */
export interface Looks {
  /** Good looks in a row. When the server looks, each miss takes one away instead of all. */
  good: number;
  withoutFace: number;
  /** The phone doesn't find the face, so the server looks for it as long as the camera stays on. */
  byServer: boolean;
}

export const NO_LOOKS: Looks = {good: 0, withoutFace: 0, byServer: false};

interface NextStep {
  looks: Looks;
  /** Take the photo after this many milliseconds. */
  captureIn?: number;
  /** Cancel the photo that is due. */
  callsOff?: boolean;
}

const GOOD_LOOKS = 3;
const LOOKS_WITHOUT_FACE = 25;
const GOOD_LOOKS_BY_SERVER = 4;

export function afterPhoneLook(looks: Looks, hint: FaceHint): NextStep {
  const withoutFace = hint === 'none' ? looks.withoutFace + 1 : 0;
  if (hint === 'ok') {
    const good = looks.good + 1;
    return {looks: {...looks, good, withoutFace}, captureIn: good >= GOOD_LOOKS ? 700 : undefined};
  }
  const byServer = looks.byServer || withoutFace >= LOOKS_WITHOUT_FACE;
  // People blink, so closed eyes don't cancel the photo.
  return {looks: {good: 0, withoutFace, byServer}, callsOff: hint !== 'eyes'};
}

export function afterServerLook(looks: Looks, faceSeen: boolean): NextStep {
  const good = faceSeen ? looks.good + 1 : Math.max(0, looks.good - 1);
  return {
    looks: {...looks, good},
    captureIn: faceSeen && good >= GOOD_LOOKS_BY_SERVER ? 2000 : undefined,
  };
}
