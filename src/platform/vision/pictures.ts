export type Pen = OffscreenCanvasRenderingContext2D;

export interface Point {
  x: number;
  y: number;
}

/** An empty sheet to draw on and to read pixels from. */
export function sheet(width: number, height: number): Pen {
  const pen = new OffscreenCanvas(width, height).getContext('2d', {willReadFrequently: true});
  if (!pen) throw new Error('This browser cannot read pictures');
  pen.imageSmoothingQuality = 'medium';
  return pen;
}

/** Decodes a photo, made smaller where its longer side has more than `maxDim` pixels. */
export async function decode(
  photo: Blob,
  maxDim: number,
  resizeQuality: ResizeQuality = 'medium',
): Promise<ImageBitmap> {
  const whole = await createImageBitmap(photo);
  const scale = maxDim / Math.max(whole.width, whole.height);
  if (scale >= 1) return whole;
  const [resizeWidth, resizeHeight] = [Math.round(whole.width * scale), Math.round(whole.height * scale)];
  const smaller = await createImageBitmap(whole, {resizeWidth, resizeHeight, resizeQuality});
  whole.close();
  return smaller;
}

/** Draws what lies from `left` (half way up) along `angle` level on the sheet, from `margin` on. */
export function drawLevel(
  pen: Pen,
  photo: ImageBitmap,
  left: Point,
  angle: number,
  scale: Point,
  margin = 0,
): void {
  pen.setTransform(scale.x, 0, 0, scale.y, margin, pen.canvas.height / 2);
  pen.rotate(-angle);
  pen.drawImage(photo, -left.x, -left.y);
  pen.resetTransform();
}

/** Each pixel's brightness, from 0 to 1. */
export function brightness(pen: Pen): Float32Array {
  const {data} = pen.getImageData(0, 0, pen.canvas.width, pen.canvas.height);
  const grey = new Float32Array(data.length / 4);
  for (let i = 0; i < grey.length; i++) {
    grey[i] = (0.3 * data[i * 4]! + 0.59 * data[i * 4 + 1]! + 0.11 * data[i * 4 + 2]!) / 255;
  }
  return grey;
}
