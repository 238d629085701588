import type {FaceHint} from './faceHint';

/** What has been seen of the face so far. */
export interface Looks {
  /** Good looks in a row; with the server's help, how many more were good than not. */
  good: number;
  withoutFace: number;
  /** The phone doesn't find the face, so the server looks for it as long as the camera stays on. */
  byServer: boolean;
}

export const NO_LOOKS: Looks = {good: 0, withoutFace: 0, byServer: false};

interface NextStep {
  looks: Looks;
  /** The photo is due after so many milliseconds. */
  captureIn?: number;
  /** A photo that is due is called off. */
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
  // People blink: closed eyes call no photo off.
  return {looks: {good: 0, withoutFace, byServer}, callsOff: hint !== 'eyes'};
}

export function afterServerLook(looks: Looks, faceSeen: boolean): NextStep {
  const good = faceSeen ? looks.good + 1 : Math.max(0, looks.good - 1);
  return {
    looks: {...looks, good},
    captureIn: faceSeen && good >= GOOD_LOOKS_BY_SERVER ? 2000 : undefined,
  };
}
