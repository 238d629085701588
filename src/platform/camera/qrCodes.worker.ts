import {prepareZXingModule, purgeZXingModule, readBarcodes} from 'zxing-wasm/reader';
import engineUrl from 'zxing-wasm/reader/zxing_reader.wasm?url';
import {answerCalls} from '../workerCalls';

/** Without this the package would fetch its engine from another origin. */
const takeOwnEngine = () => prepareZXingModule({overrides: {locateFile: () => engineUrl}});
takeOwnEngine();

const tasks = {
  /** The texts of all QR codes in a picture. */
  async readQrCodes(picture: ImageBitmap): Promise<string[]> {
    const pen = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
    pen.drawImage(picture, 0, 0);
    picture.close();
    const pixels = pen.getImageData(0, 0, pen.canvas.width, pen.canvas.height);
    try {
      return (await readBarcodes(pixels, {formats: ['QRCode']})).map(code => code.text);
    } catch (error) {
      // The package would keep an engine that didn't load. The next picture gets a new one.
      purgeZXingModule();
      takeOwnEngine();
      throw error;
    }
  },
};
export type QrTasks = typeof tasks;
answerCalls(tasks);
