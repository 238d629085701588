import {cleanup, render} from '@testing-library/react';
import {View} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {prepareZXingModule, writeBarcode} from 'zxing-wasm/writer';
import writerUrl from 'zxing-wasm/writer/zxing_writer.wasm?url';
import {cameraShowing} from '../../../practice/specimens/cardCamera';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {Camera} from '.';

let restoreCamera = () => {};
afterEach(() => {
  cleanup();
  restoreCamera();
  vi.unstubAllGlobals();
});

/** A white sheet with QR codes side by side. */
async function sheetWith(...texts: string[]) {
  prepareZXingModule({overrides: {locateFile: () => writerUrl}});
  const context = new OffscreenCanvas(800, 600).getContext('2d')!;
  context.fillStyle = 'white';
  context.fillRect(0, 0, 800, 600);
  for (const [place, text] of texts.entries()) {
    const {image} = await writeBarcode(text, {format: 'QRCode', scale: 8});
    context.drawImage(await createImageBitmap(image!), 60 + place * 360, 150);
  }
  return URL.createObjectURL(await context.canvas.convertToBlob());
}

// This test is first, because a QR reader that has loaded stays loaded.
test('a QR reader that doesn’t load is requested less and less often', async () => {
  const load = vi.fn();
  class Missing extends EventTarget {
    constructor() {
      super();
      load();
    }
    postMessage() {
      setTimeout(() => this.dispatchEvent(new ErrorEvent('error')));
    }
  }
  vi.stubGlobal('Worker', Missing);
  const sheet = await sheetWith('pass:token');
  restoreCamera = replaceCamera(() => cameraShowing(sheet));
  render(
    <View style={{width: 400, height: 300}}>
      <Camera side="back" onCodes={() => {}} />
    </View>,
  );
  await expect.poll(() => load.mock.calls.length).toBeGreaterThan(0);
  await new Promise(resolve => setTimeout(resolve, 2500));
  expect(load.mock.calls.length).toBeLessThan(5);
});

test('the texts of all QR codes in view are passed on together', async () => {
  const sheet = await sheetWith('QMSTATION:ABCD2345', 'pass:token');
  restoreCamera = replaceCamera(() => cameraShowing(sheet));
  const codes = await new Promise<string[]>(onCodes => {
    render(
      <View style={{width: 400, height: 300}}>
        <Camera side="back" onCodes={onCodes} />
      </View>,
    );
  });
  expect(codes.sort()).toEqual(['QMSTATION:ABCD2345', 'pass:token']);
});
