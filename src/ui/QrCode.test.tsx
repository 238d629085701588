import {cleanup, render} from '@testing-library/react';
import {View} from 'react-native';
import {afterEach, expect, test} from 'vitest';
import {cameraBefore} from '../../practice/specimens/cardCamera';
import {replaceCamera} from '../../practice/specimens/replaceCamera';
import {Camera} from '../platform/camera';
import {QrCode} from './QrCode';

let bringBack = () => {};
afterEach(() => {
  cleanup();
  bringBack();
});

/** The drawing alone, as it lies on a page that a dark theme has turned black. */
async function onBlack(drawing: SVGElement) {
  const copy = drawing.cloneNode(true) as SVGElement;
  copy.setAttribute('xmlns', 'http://www.w3.org/2000/svg');
  const picture = new Image();
  picture.src = `data:image/svg+xml,${encodeURIComponent(copy.outerHTML)}`;
  await picture.decode();
  const pen = new OffscreenCanvas(640, 480).getContext('2d')!;
  pen.fillRect(0, 0, 640, 480);
  pen.drawImage(picture, 200, 120, 240, 240);
  return URL.createObjectURL(await pen.canvas.convertToBlob());
}

test.each([
  ['a station’s code', 'QMSTATION:ABCD2345'],
  ['a pass with a long token', `qm-pass:${'aB3_'.repeat(40)}`],
])('the app’s own scanner reads %s, also from a black page', async (_, value) => {
  const {container} = render(<QrCode value={value} />);
  const page = await onBlack(container.querySelector('svg')!);
  bringBack = replaceCamera(() => cameraBefore(page));
  const codes = await new Promise<string[]>(onCodes => {
    render(
      <View style={{width: 400, height: 300}}>
        <Camera side="back" onCodes={onCodes} />
      </View>,
    );
  });
  expect(codes).toEqual([value]);
});
