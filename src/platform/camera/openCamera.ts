import {openAutofocusCamera} from './autofocusCamera';
import {asCameraError, CameraError} from './CameraError';
import {noteRefusal} from './cameraAccess';
import {release} from './release';

export type CameraSide = 'front' | 'back';

/** The wanted format; the camera takes the nearest that it has. */
export interface VideoFormat {
  width: number;
  height: number;
  frameRate: number;
}

const TRIES = 3;
const MS_BETWEEN_TRIES = 400;

let previous: Promise<unknown> = Promise.resolve();

/**
 * Opens a camera, but only once the previous one has opened or failed: phones refuse two requests at a time. Stopping
 * the stream's tracks releases the camera.
 */
export function openCamera(side: CameraSide, format: VideoFormat, stillWanted: () => boolean) {
  const opened = previous.then(() => open(side, format, stillWanted));
  previous = opened.catch(() => {});
  return opened;
}

async function open(
  side: CameraSide,
  {width, height, frameRate}: VideoFormat,
  stillWanted: () => boolean,
): Promise<MediaStream | null> {
  // On pages without https, browsers have no `mediaDevices` at all.
  if (!navigator.mediaDevices) throw new CameraError('device/missing', 'This browser offers no camera here.');
  const openOne = (camera: MediaTrackConstraints, tries = TRIES) =>
    openWithRetries(
      {...camera, width: {ideal: width}, height: {ideal: height}, frameRate: {ideal: frameRate}},
      stillWanted,
      tries,
    );
  const stream = await (side === 'back'
    ? openAutofocusCamera(openOne)
    : openOne({facingMode: {ideal: 'user'}}));
  // The member may have left the page while a camera was asked how it focuses.
  if (stillWanted()) return stream;
  release(stream);
  return null;
}

async function openWithRetries(
  video: MediaTrackConstraints,
  stillWanted: () => boolean,
  tries: number,
): Promise<MediaStream | null> {
  for (let attempt = 1; stillWanted(); attempt++) {
    try {
      const stream = await navigator.mediaDevices.getUserMedia({video});
      if (stillWanted()) return stream;
      release(stream);
    } catch (error) {
      const problem = asCameraError(error, 'camera');
      if (problem.code === 'permission/camera') noteRefusal();
      // A phone needs a moment to release the camera that was open before.
      if (problem.code !== 'device/busy' || attempt === tries) throw problem;
      await new Promise(resolve => setTimeout(resolve, MS_BETWEEN_TRIES));
    }
  }
  return null;
}
