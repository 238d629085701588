import {newCanvas, openPhoto, type Point, type Snapshot} from '../pictures';

/** A photo's brightness, one byte a pixel. */
export interface GreyPicture {
  light: Uint8Array<ArrayBuffer>;
  /** How many bytes lie between a pixel and the one below it. */
  stride: number;
  width: number;
  height: number;
}

/** The memory of closed pictures, reused for new ones: allocating it each time took longer than finding a face. */
const spareBuffers: Uint8Array<ArrayBuffer>[] = [];
const MAX_SPARE = 2;

function takeBuffer(size: number): Uint8Array<ArrayBuffer> {
  const place = spareBuffers.findIndex(({length}) => length === size);
  return place < 0 ? new Uint8Array(size) : spareBuffers.splice(place, 1)[0]!;
}

function returnBuffer(used: Uint8Array<ArrayBuffer>) {
  spareBuffers.push(used);
  if (spareBuffers.length > MAX_SPARE) spareBuffers.shift();
}

/** Frees a picture's memory for the next one. Don't use the picture after this. */
export const closeGrey = ({light}: GreyPicture) => returnBuffer(new Uint8Array(light.buffer));

/** Opens a photo without its colours: decoding them takes longer than reading the lines. */
export async function openGrey(photo: Blob | Snapshot, maxDim: number): Promise<GreyPicture> {
  return (await readLight(photo).catch(() => null)) ?? withoutColours(await openPhoto(photo, maxDim));
}

/** Reads only the brightness, which JPEGs and cameras keep apart from colour; null if the browser doesn't give it. */
async function readLight(photo: Blob | Snapshot): Promise<GreyPicture | null> {
  if (photo instanceof Blob) {
    const decoder = new ImageDecoder({data: await photo.arrayBuffer(), type: photo.type || 'image/jpeg'});
    const {image} = await decoder.decode().finally(() => decoder.close());
    return lightOf(image).finally(() => image.close());
  }
  const {frame, part, isMirrored} = photo;
  const whole = frame instanceof ImageBitmap ? null : await lightOf(frame);
  if (!whole) return null;
  frame.close();
  const {stride} = whole;
  const picture = {
    light: whole.light.subarray(Math.round(part.y) * stride + Math.round(part.x)),
    stride,
    width: Math.floor(part.width),
    height: Math.floor(part.height),
  };
  if (isMirrored) mirror(picture);
  return picture;
}

function mirror({light, stride, width, height}: GreyPicture) {
  for (let row = 0; row < height; row++) light.subarray(row * stride, row * stride + width).reverse();
}

/** Returns a frame's brightness; null if the frame isn't upright, or the browser doesn't tell whether it is. */
async function lightOf(frame: VideoFrame & {rotation?: number; flip?: boolean}): Promise<GreyPicture | null> {
  const isUpright = frame.rotation === 0 && !frame.flip;
  const format = frame.format ?? '';
  const isLightSeparate = /^(I4..|NV12)$/.test(format);
  if (!isUpright || !frame.visibleRect || !(isLightSeparate || /^(RGB|BGR)[AX]$/.test(format))) return null;
  const {width, height} = frame.visibleRect;
  const planes = takeBuffer(frame.allocationSize());
  const [{offset, stride}] = (await frame.copyTo(planes)) as [PlaneLayout];
  if (isLightSeparate) return {light: planes.subarray(offset), stride, width, height};
  const light = lightOfColours(planes, format.startsWith('RGB'));
  returnBuffer(planes);
  return {light, stride: stride / 4, width, height};
}

/** Turns colours into brightness. Each pixel has four bytes: red, green, blue (or the reverse) and an unused one. */
function lightOfColours(
  colours: Uint8Array | Uint8ClampedArray,
  beginsWithRed: boolean,
): Uint8Array<ArrayBuffer> {
  const [red, blue] = beginsWithRed ? [0, 2] : [2, 0];
  const light = takeBuffer(colours.length / 4);
  for (let i = 0, at = 0; i < light.length; i++, at += 4) {
    light[i] = (77 * colours[at + red]! + 151 * colours[at + 1]! + 28 * colours[at + blue]!) >> 8;
  }
  return light;
}

export function withoutColours(photo: ImageBitmap | OffscreenCanvas): GreyPicture {
  const {width, height} = photo;
  const context = newCanvas(width, height);
  context.drawImage(photo, 0, 0);
  const {data} = context.getImageData(0, 0, width, height);
  return {light: lightOfColours(data, true), stride: width, width, height};
}

/** Writes a smaller copy of the whole picture, `width` pixels wide, as numbers from 0 to 1. */
export function shrink(picture: GreyPicture, width: number, to: Float32Array): void {
  const {light, stride} = picture;
  const step = picture.width / width;
  /** The rows or columns that one pixel of the copy stands for. */
  const span = (i: number) => [Math.floor(i * step), Math.ceil((i + 1) * step)] as const;
  for (let row = 0; span(row)[1] <= picture.height; row++) {
    const [top, bottom] = span(row);
    for (let column = 0; column < width; column++) {
      const [left, right] = span(column);
      let sum = 0;
      for (let y = top; y < bottom; y++) {
        for (let x = left; x < right; x++) sum += light[y * stride + x]!;
      }
      to[row * width + column] = sum / ((bottom - top) * (right - left) * 255);
    }
  }
}

/**
 * Copies the part of a picture around the line between two points into a strip, turned so that this line is level and in
 * the strip's middle. The strip's brightness is from 0 to 1.
 */
export function cutLevel(
  {light, stride, width, height}: GreyPicture,
  [left, right]: [Point, Point],
  strip: {width: number; height: number; margin: number; mostSamples?: number},
  to: Float32Array,
): void {
  const length = strip.width - 2 * strip.margin;
  const [across, down] = [(right.x - left.x) / length, (right.y - left.y) / length];
  /** Each pixel of the strip is the average of this many samples across and as many down. */
  const samples = Math.min(strip.mostSamples ?? Infinity, Math.ceil(Math.hypot(across, down)) + 1);
  const [stepAcross, stepDown] = [across / samples, down / samples];
  for (let row = 0, at = 0; row < strip.height; row++) {
    for (let column = 0; column < strip.width; column++) {
      const [u, v] = [column - strip.margin + 0.5 / samples, row - strip.height / 2 + 0.5 / samples];
      const [startX, startY] = [left.x + u * across - v * down, left.y + u * down + v * across];
      let sum = 0;
      for (let i = 0; i < samples; i++) {
        for (let j = 0; j < samples; j++) {
          const x = startX + j * stepAcross - i * stepDown;
          const y = startY + j * stepDown + i * stepAcross;
          if (x >= 0 && y >= 0 && x < width && y < height) sum += light[(y | 0) * stride + (x | 0)]!;
        }
      }
      to[at++] = sum / (samples * samples * 255);
    }
  }
}
