import {render} from '@testing-library/react';
import {QrCode} from '../../src/ui';

/** Returns a picture of the app's own QR code on black, as on a page that a dark theme has darkened. */
export async function pictureOfQrCode(value: string) {
  const {container, unmount} = render(<QrCode value={value} accessibilityLabel="Code" />);
  const drawing = container.querySelector('svg')!;
  drawing.setAttribute('xmlns', 'http://www.w3.org/2000/svg');
  const picture = new Image();
  picture.src = `data:image/svg+xml,${encodeURIComponent(drawing.outerHTML)}`;
  await picture.decode();
  unmount();
  const pen = new OffscreenCanvas(640, 480).getContext('2d')!;
  pen.fillRect(0, 0, 640, 480);
  pen.drawImage(picture, 200, 120, 240, 240);
  return URL.createObjectURL(await pen.canvas.convertToBlob());
}
