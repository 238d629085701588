import {prepareZXingModule, readBarcodes} from 'zxing-wasm/reader';
import engineUrl from 'zxing-wasm/reader/zxing_reader.wasm?url';

prepareZXingModule({overrides: {locateFile: () => engineUrl}});

/** Answers the texts of all QR codes in a picture, from left to right and top to bottom. */
self.onmessage = async ({data: picture}: MessageEvent<ImageBitmap>) => {
  const pen = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
  pen.drawImage(picture, 0, 0);
  picture.close();
  const pixels = pen.getImageData(0, 0, pen.canvas.width, pen.canvas.height);
  const codes = await readBarcodes(pixels, {formats: ['QRCode']}).catch(() => []);
  self.postMessage(codes.map(code => code.text));
};
