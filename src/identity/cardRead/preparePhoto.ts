import {resizeForUpload} from '../../core/camera/visionBridge';

export interface PhotoSpec {
  /** The longest side in pixels. */
  maxDim: number;
  /** JPEG quality, 0 to 100. */
  quality: number;
}

export const CARD_PHOTO: PhotoSpec = {maxDim: 1600, quality: 82};
export const SELFIE_PHOTO: PhotoSpec = {maxDim: 1280, quality: 85};

/** Shrinks a photo for its upload; a phone that can't do that sends it as it was taken. */
export async function preparePhoto(photoUri: string, {maxDim, quality} = CARD_PHOTO) {
  const startedAt = Date.now();
  const {uri, bytes, resized} = await resizeForUpload(photoUri, maxDim, quality);
  return {uri, bytes, resized, ms: Date.now() - startedAt};
}
export type PreparedPhoto = Awaited<ReturnType<typeof preparePhoto>>;
