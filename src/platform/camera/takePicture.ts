import {writeCacheFile} from '../Files';
import {keepSnapshot} from '../Snapshots';
import {newCanvas} from '../vision/pictures';
import {CameraError} from './CameraError';

export interface Picture {
  /** Address of a JPEG file, beginning with file:// */
  path: string;
  width: number;
  height: number;
}

/** The app analyses many snapshots a second: more pixels would only make this slower. */
const SNAPSHOT_SIDE = 1280;
/** Enough for the small print of a result form; phones offer several times as much. */
const PHOTO_SIDE = 2560;
const PHOTO_QUALITY = 0.92;
const PHOTO_TIMEOUT_MS = 5000;

/**
 * False once the phone hasn't answered a request for a still photo, as some never do. From then on, the preview's
 * picture is used.
 */
let canTakeStills = true;

/**
 * False in Safari, which would draw a whole `VideoFrame` instead of the wanted part, and not turn it upright. Only Chrome
 * has this interface outside workers. Other browsers copy the preview's picture, which takes longer.
 */
const drawsFramesCorrectly = 'MediaStreamTrackProcessor' in globalThis;

/** Takes a picture of what the preview shows now, cut and mirrored in the same way. Quality goes from 0 to 100. */
export async function takeSnapshot(
  preview: HTMLVideoElement,
  isMirrored: boolean,
  quality: number,
  maxSide = SNAPSHOT_SIDE,
): Promise<Picture> {
  const {videoWidth, videoHeight, clientWidth, clientHeight} = preview;
  const shape = clientWidth && clientHeight ? clientWidth / clientHeight : videoWidth / videoHeight;
  const width = Math.min(videoWidth, videoHeight * shape);
  const height = Math.min(videoHeight, videoWidth / shape);
  const part = {x: (videoWidth - width) / 2, y: (videoHeight - height) / 2, width, height};
  const scale = Math.min(1, maxSide / Math.max(width, height));
  const size = {width: Math.round(width * scale), height: Math.round(height * scale)};
  const frame = drawsFramesCorrectly ? new VideoFrame(preview) : await createImageBitmap(preview);
  return {path: keepSnapshot({frame, part, isMirrored, ...size}, quality), ...size};
}

/** Takes a still photo of all that the camera sees, as sharp as it can, never mirrored. */
export async function takePhoto(preview: HTMLVideoElement, track: MediaStreamTrack): Promise<Picture> {
  const still = canTakeStills ? await withTimeout(takeStill(track)).catch(() => null) : null;
  // Some phones return a photo that can't be read.
  const picture = still?.type === 'image/jpeg' && (await createImageBitmap(still).catch(() => null));
  if (picture) {
    const {width, height} = picture;
    picture.close();
    return {path: await writeCacheFile(still, 'jpg'), width, height};
  }
  const context = newCanvas(preview.videoWidth, preview.videoHeight);
  context.drawImage(preview, 0, 0);
  const jpeg = await context.canvas.convertToBlob({type: 'image/jpeg', quality: PHOTO_QUALITY});
  return {
    path: await writeCacheFile(jpeg, 'jpg'),
    width: context.canvas.width,
    height: context.canvas.height,
  };
}

async function takeStill(track: MediaStreamTrack): Promise<Blob> {
  const capture = new ImageCapture(track);
  const {imageWidth, imageHeight} = await capture.getPhotoCapabilities();
  const [width, height] = [imageWidth?.max ?? 0, imageHeight?.max ?? 0];
  const scale = Math.min(1, PHOTO_SIDE / Math.max(width, height));
  const size = width && height ? {imageWidth: width * scale, imageHeight: height * scale} : {};
  return capture.takePhoto(size);
}

function withTimeout(photo: Promise<Blob>): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const timer = setTimeout(() => {
      canTakeStills = false;
      reject(new CameraError('capture/no-picture', 'The camera gave no photo.'));
    }, PHOTO_TIMEOUT_MS);
    photo.then(resolve, reject).finally(() => clearTimeout(timer));
  });
}
