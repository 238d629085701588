import {asCameraError, CameraError} from './CameraError';
import {noteRefusal} from './cameraAccess';
import {openFocusing} from './focusingCamera';
import {release} from './release';

export type CameraSide = 'front' | 'back';

/** What to aim for; the camera takes the nearest that it has. */
export interface VideoFormat {
  width: number;
  height: number;
  frameRate: number;
}

const TRIES = 3;
const MS_BETWEEN_TRIES = 400;

let last: Promise<unknown> = Promise.resolve();

/**
 * Opens a camera once the one asked for before is open or has failed: phones refuse two at a time. Stopping the
 * stream's tracks lets it go.
 */
export function openCamera(side: CameraSide, format: VideoFormat, stillWanted: () => boolean) {
  const opened = last.then(() => open(side, format, stillWanted));
  last = opened.catch(() => {});
  return opened;
}

async function open(
  side: CameraSide,
  {width, height, frameRate}: VideoFormat,
  stillWanted: () => boolean,
): Promise<MediaStream | null> {
  // Browsers leave the whole interface out on pages that don't come over https.
  if (!navigator.mediaDevices) throw new CameraError('device/missing', 'This browser offers no camera here.');
  const openOne = (camera: MediaTrackConstraints, tries = TRIES) =>
    openPatiently(
      {...camera, width: {ideal: width}, height: {ideal: height}, frameRate: {ideal: frameRate}},
      stillWanted,
      tries,
    );
  const stream = await (side === 'back' ? openFocusing(openOne) : openOne({facingMode: {ideal: 'user'}}));
  // She may have left while a camera was asked how it focuses.
  if (stillWanted()) return stream;
  release(stream);
  return null;
}

async function openPatiently(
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
      // A phone needs a moment to let go of the camera that was open before.
      if (problem.code !== 'device/busy' || attempt === tries) throw problem;
      await new Promise(resolve => setTimeout(resolve, MS_BETWEEN_TRIES));
    }
  }
  return null;
}
