import {readFile} from 'node:fs/promises';
import {fileURLToPath} from 'node:url';
import type {Page} from 'playwright';
import {build, type Rollup} from 'vite';

/** A page of Playwright, or one in WebKit (`webkit.ts`). */
type CameraPage = Pick<Page, 'evaluate'>;

/** Browser flags for a fake camera that the member has allowed. */
export const CAMERA_FLAGS = ['--use-fake-device-for-media-stream', '--use-fake-ui-for-media-stream'];

/** Makes this camera of the phone show the picture. */
const showPicture = (page: CameraPage, side: 'front' | 'back', picture: string) =>
  page.evaluate(
    async ([shown, source]) => {
      const image = new Image();
      image.src = source;
      await image.decode();
      const canvas = document.createElement('canvas');
      Object.assign(canvas, {width: image.width, height: image.height});
      const pen = canvas.getContext('2d')!;
      setInterval(() => pen.drawImage(image, 0, 0), 50);
      // Replace the function on the prototype: Safari may forget what is set on `navigator.mediaDevices` itself.
      const {prototype} = MediaDevices;
      const open = prototype.getUserMedia;
      prototype.getUserMedia = async function (wanted) {
        const isFront = JSON.stringify(wanted).includes('"user"');
        return isFront === (shown === 'front') ? canvas.captureStream() : open.call(this, wanted);
      };
    },
    [side, picture] as const,
  );

/** Holds a specimen card before the back camera. */
export async function showCardToCamera(page: CameraPage, card: string) {
  const jpeg = await readFile(new URL(`../practice/specimens/cards/${card}.jpg`, import.meta.url), 'base64');
  await showPicture(page, 'back', `data:image/jpeg;base64,${jpeg}`);
}

/** Shows an invented member to the front camera, with an ID card of real size beside her face. */
export async function lookIntoCamera(page: CameraPage, {withCard = true} = {}) {
  const entry = fileURLToPath(new URL('../practice/specimens/head/SpecimenHead.ts', import.meta.url));
  const built = await build({
    configFile: false,
    logLevel: 'error',
    build: {write: false, lib: {entry, formats: ['iife'], name: 'specimen'}},
  });
  const [{output}] = built as Rollup.RollupOutput[] as [Rollup.RollupOutput];
  const picture = await page.evaluate(`(async () => {
    ${output[0].code}
    const head = await specimen.SpecimenHead.open('amani', 720, 960);
    if (${withCard}) {
      head.distance(1.6);
      head.card(1);
    }
    const picture = head.draw().toDataURL('image/jpeg');
    head.close();
    return picture;
  })()`);
  await showPicture(page, 'front', picture as string);
}

/**
 * Makes the cameras take photos as phones held upright do: larger than the preview, lying on their side, with an Exif
 * note to turn them.
 */
export const holdPhoneUpright = (page: CameraPage) =>
  page.evaluate(() => {
    const exifRotation = new Uint8Array([
      ...[0xff, 0xe1, 0, 34, ...new TextEncoder().encode('Exif\0\0MM'), 0, 42, 0, 0, 0, 8],
      ...[0, 1, 1, 0x12, 0, 3, 0, 0, 0, 1, 0, 6, 0, 0, 0, 0, 0, 0],
    ]);
    Object.assign(ImageCapture.prototype, {
      getPhotoCapabilities: async () => ({}),
      async takePhoto(this: ImageCapture) {
        const {canvas} = this.track as CanvasCaptureMediaStreamTrack;
        const [width, height] = [2 * canvas.width, 2 * canvas.height];
        const pen = new OffscreenCanvas(height, width).getContext('2d')!;
        pen.setTransform(0, -2, 2, 0, 0, width);
        pen.drawImage(canvas, 0, 0);
        const jpeg = await pen.canvas.convertToBlob({type: 'image/jpeg', quality: 0.92});
        return new Blob([jpeg.slice(0, 2), exifRotation, jpeg.slice(2)], {type: jpeg.type});
      },
    });
  });
