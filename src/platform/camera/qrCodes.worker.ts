import {prepareZXingModule, purgeZXingModule, readBarcodes} from 'zxing-wasm/reader';
import engineUrl from 'zxing-wasm/reader/zxing_reader.wasm?url';
import {answerCalls} from '../workerCalls';

/** Without this the package would fetch its engine from another origin. */
const configureEngine = () => prepareZXingModule({overrides: {locateFile: () => engineUrl}});
configureEngine();

const tasks = {
  /** The texts of all QR codes in a picture. */
  async readQrCodes(picture: ImageBitmap): Promise<string[]> {
    const context = new OffscreenCanvas(picture.width, picture.height).getContext('2d')!;
    context.drawImage(picture, 0, 0);
    picture.close();
    const pixels = context.getImageData(0, 0, context.canvas.width, context.canvas.height);
    try {
      return (await readBarcodes(pixels, {formats: ['QRCode']})).map(code => code.text);
    } catch (error) {
      // The package would keep an engine that didn't load. The next picture gets a new one.
      purgeZXingModule();
      configureEngine();
      throw error;
    }
  },
};
export type QrTasks = typeof tasks;
answerCalls(tasks);
