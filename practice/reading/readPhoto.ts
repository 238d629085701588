import {discardSnapshot, recognizeText} from '../../src/core/camera/visionBridge';
import {readMrz} from '../../src/identity/cardRead/readMrz';
import {writeCacheFile} from '../../src/platform/Files';

/** Reads a card's photo as the app does, and returns how long that took. For `bench/readingCards.mjs`. */
export async function readPhoto(photo: Blob) {
  const path = await writeCacheFile(photo, 'jpg');
  const startedAt = performance.now();
  const text = await recognizeText(path, 1600, 'codeLines');
  const read = text && readMrz(text.lines);
  const ms = performance.now() - startedAt;
  discardSnapshot(path);
  return {read, ms};
}
