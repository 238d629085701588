const MS_BETWEEN_PICTURES = 50;

/** Returns a camera stream that shows one photo. */
export async function cameraShowing(photo: string): Promise<MediaStream> {
  const picture = new Image();
  picture.src = photo;
  await picture.decode();
  const canvas = document.createElement('canvas');
  Object.assign(canvas, {width: picture.naturalWidth, height: picture.naturalHeight});
  const pen = canvas.getContext('2d')!;
  const stream = canvas.captureStream();
  const timer = setInterval(() => {
    if (stream.active) pen.drawImage(picture, 0, 0);
    else clearInterval(timer);
  }, MS_BETWEEN_PICTURES);
  return stream;
}
