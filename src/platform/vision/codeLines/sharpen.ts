/** How much a point's neighbours count in the blurred picture, out to 3 pixels: a bell curve 1.2 pixels wide. */
const BELL = Array.from({length: 7}, (_, i) => Math.exp(-((i - 3) ** 2) / (2 * 1.2 ** 2)));
const WEIGHT = BELL.reduce((sum, share) => sum + share);
const AMOUNT = 2;

/** Makes the edges of a blurred grey picture steeper. */
export function sharpen(picture: Float32Array, width: number): Float32Array {
  const blurred = blur(blur(picture, width, 1), width, width);
  return picture.map((light, i) => Math.min(1, Math.max(0, light + AMOUNT * (light - blurred[i]!))));
}

/** Blurs along the rows (step 1) or the columns (step `width`). */
function blur(picture: Float32Array, width: number, step: number): Float32Array {
  const length = step === 1 ? width : picture.length / width;
  return picture.map((_, i) => {
    const place = step === 1 ? i % width : Math.floor(i / width);
    let sum = 0;
    for (let k = 0; k < BELL.length; k++) {
      const neighbour = Math.min(length - 1, Math.max(0, place + k - 3));
      sum += BELL[k]! * picture[i + (neighbour - place) * step]!;
    }
    return sum / WEIGHT;
  });
}
