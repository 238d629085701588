import {writeCacheFile} from '../Files';
import {keepSnapshot} from '../Snapshots';
import {sheet} from '../vision/pictures';
import {CameraError} from './CameraError';

export interface Picture {
  /** Address of a JPEG file, beginning with file:// */
  path: string;
  width: number;
  height: number;
}

/** Snapshots are read by machines many times a second: more pixels would only make them slow. */
const SNAPSHOT_SIDE = 1280;
/** Enough for the small print of a result form; phones offer several times as much. */
const PHOTO_SIDE = 2560;
const PHOTO_QUALITY = 0.92;
const PHOTO_TIMEOUT_MS = 5000;

/** Some phones never answer when they are asked for a still photo. They are asked once; then the preview has to do. */
let givesStills = true;

/**
 * A frame is only borrowed from the camera, which is quicker than a copy of its picture. But Safari draws frames whole
 * where a part is asked for, and lying as the camera took them. Only Chrome has this interface outside workers.
 */
const drawsFramesRight = 'MediaStreamTrackProcessor' in globalThis;

/** What the preview shows now: cut to its shape and, for a face, mirrored like it. Quality goes from 0 to 100. */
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
  const frame = drawsFramesRight ? new VideoFrame(preview) : await createImageBitmap(preview);
  return {path: keepSnapshot({frame, part, isMirrored, ...size}, quality), ...size};
}

/** A still photo of all that the camera sees, as sharp as it can, never mirrored. */
export async function takePhoto(preview: HTMLVideoElement, track: MediaStreamTrack): Promise<Picture> {
  const still = givesStills ? await answerInTime(takeStill(track)).catch(() => null) : null;
  // Some phones give one that can't be read.
  const picture = still?.type === 'image/jpeg' && (await createImageBitmap(still).catch(() => null));
  if (picture) {
    const {width, height} = picture;
    picture.close();
    return {path: await writeCacheFile(still, 'jpg'), width, height};
  }
  const pen = sheet(preview.videoWidth, preview.videoHeight);
  pen.drawImage(preview, 0, 0);
  const jpeg = await pen.canvas.convertToBlob({type: 'image/jpeg', quality: PHOTO_QUALITY});
  return {path: await writeCacheFile(jpeg, 'jpg'), width: pen.canvas.width, height: pen.canvas.height};
}

async function takeStill(track: MediaStreamTrack): Promise<Blob> {
  const capture = new ImageCapture(track);
  const {imageWidth, imageHeight} = await capture.getPhotoCapabilities();
  const [width, height] = [imageWidth?.max ?? 0, imageHeight?.max ?? 0];
  const scale = Math.min(1, PHOTO_SIDE / Math.max(width, height));
  const size = width && height ? {imageWidth: width * scale, imageHeight: height * scale} : {};
  return capture.takePhoto(size);
}

function answerInTime(photo: Promise<Blob>): Promise<Blob> {
  return new Promise((resolve, reject) => {
    const giveUp = setTimeout(() => {
      givesStills = false;
      reject(new CameraError('capture/no-picture', 'The camera gave no photo.'));
    }, PHOTO_TIMEOUT_MS);
    photo.then(resolve, reject).finally(() => clearTimeout(giveUp));
  });
}
