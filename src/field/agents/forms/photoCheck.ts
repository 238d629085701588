import type {TextKey} from '../../../i18n';
import '../texts/forms';

export const FORM_PHOTO = {maxDim: 2400, quality: 88};
const MIN_SHORT_SIDE = 1000;
const DARK_BYTES_PER_MP = 35_000;
const BLURRED_BYTES_PER_MP = 90_000;
const MIN_TEXT_LINES = 6;

export type PhotoProblem = 'small' | 'dark' | 'blurred';

export const PHOTO_PROBLEM_WORDS: Record<PhotoProblem, {title: TextKey; line: TextKey}> = {
  small: {title: 'agent.photo.small', line: 'agent.photo.smallLine'},
  dark: {title: 'agent.photo.dark', line: 'agent.photo.darkLine'},
  blurred: {title: 'agent.photo.blurred', line: 'agent.photo.blurredLine'},
};

interface TakenPhoto {
  /** The photo's size as the camera took it. */
  width: number;
  height: number;
  /** The file size of the smaller copy, whose longer side is `maxDim` at most; null without a copy. */
  bytes: number | null;
  maxDim: number;
  /** The number of text lines; null if nothing looked for text. */
  textLines: number | null;
}

/** Returns what is wrong with a form's photo. A dark or blurred picture has little detail, so its file is small. */
export function photoProblem({width, height, bytes, maxDim, textLines}: TakenPhoto): PhotoProblem | null {
  if (!(Math.min(width, height) >= MIN_SHORT_SIDE)) return 'small';
  if (bytes) {
    const scale = Math.min(1, maxDim / Math.max(width, height));
    const bytesPerMegapixel = bytes / ((width * scale * height * scale) / 1_000_000);
    if (bytesPerMegapixel < DARK_BYTES_PER_MP) return 'dark';
    if (bytesPerMegapixel < BLURRED_BYTES_PER_MP) return 'blurred';
  }
  return textLines !== null && textLines < MIN_TEXT_LINES ? 'blurred' : null;
}
