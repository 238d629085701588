export type CanvasContext = OffscreenCanvasRenderingContext2D;

export interface Point {
  x: number;
  y: number;
}

/** Returns an empty canvas to draw on and to read pixels from. */
export function newCanvas(width: number, height: number): CanvasContext {
  const context = new OffscreenCanvas(width, height).getContext('2d', {willReadFrequently: true});
  if (!context) throw new Error('This browser cannot read pictures');
  context.imageSmoothingQuality = 'medium';
  return context;
}

/** What a preview showed: a part of the camera's picture, mirrored where it shows the member herself. */
export interface Snapshot {
  frame: VideoFrame | ImageBitmap;
  part: {x: number; y: number; width: number; height: number};
  isMirrored: boolean;
  width: number;
  height: number;
}

/** Fills the canvas with a snapshot. */
export function drawSnapshot(context: CanvasContext, {frame, part, isMirrored}: Snapshot): void {
  const {width, height} = context.canvas;
  if (isMirrored) context.setTransform(-1, 0, 0, 1, width, 0);
  context.drawImage(frame, part.x, part.y, part.width, part.height, 0, 0, width, height);
  context.resetTransform();
}

export type OpenPhoto = ImageBitmap | OffscreenCanvas;

/** Opens a photo, made smaller where its longer side has more than `maxDim` pixels. */
export async function openPhoto(
  photo: Blob | Snapshot,
  maxDim: number,
  resizeQuality: ResizeQuality = 'medium',
): Promise<OpenPhoto> {
  const whole = photo instanceof Blob ? await createImageBitmap(photo) : photo;
  const scale = Math.min(1, maxDim / Math.max(whole.width, whole.height));
  const [width, height] = [Math.round(whole.width * scale), Math.round(whole.height * scale)];
  if ('frame' in whole) {
    const context = newCanvas(width, height);
    drawSnapshot(context, whole);
    whole.frame.close();
    return context.canvas;
  }
  if (scale === 1) return whole;
  const shrink = (resizeWidth: number, resizeHeight: number) =>
    createImageBitmap(whole, {resizeWidth, resizeHeight, resizeQuality});
  let smaller = await shrink(width, height);
  // Chrome up to version 130 swaps width and height of a photo that must be turned, as from a phone held upright.
  if (smaller.width !== width) {
    smaller.close();
    smaller = await shrink(height, width);
  }
  whole.close();
  return smaller;
}

/**
 * Draws a photo's line of text on the canvas, turned so that it's level. In the photo, the line starts at `left`, half
 * way up its letters, and runs along `angle`.
 */
export function drawLevel(
  context: CanvasContext,
  photo: OpenPhoto,
  left: Point,
  angle: number,
  scale: Point,
): void {
  context.setTransform(scale.x, 0, 0, scale.y, 0, context.canvas.height / 2);
  context.rotate(-angle);
  context.drawImage(photo, -left.x, -left.y);
  context.resetTransform();
}
