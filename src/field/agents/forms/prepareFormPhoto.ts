import {countTextLines, discardSnapshot, resizeForUpload} from '../../../core/camera/visionBridge';
import {withTimeout} from '../../../core/withTimeout';
import type {Picture} from '../../../platform/camera';
import {FORM_PHOTO, type PhotoProblem, photoProblem} from './photoCheck';

/** Short, because the agent has to wait for it at the counting table. */
const COUNT_TIMEOUT_MS = 4000;

export interface FormPhoto {
  uri: string;
  problem: PhotoProblem | null;
}

/** Makes a photo of a form small enough to send, and checks it while the agent can still take another. */
export async function prepareFormPhoto({path, width, height}: Picture): Promise<FormPhoto> {
  const {maxDim, quality} = FORM_PHOTO;
  const {uri, bytes, resized} = await resizeForUpload(path, maxDim, quality);
  if (resized) discardSnapshot(path);
  const textLines = await withTimeout(COUNT_TIMEOUT_MS, countTextLines(uri), null);
  return {uri, problem: photoProblem({width, height, bytes, maxDim, textLines})};
}
