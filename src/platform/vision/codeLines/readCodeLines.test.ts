import {expect, test} from 'vitest';
import {CARD_PHOTOS} from '../../../../practice/specimens/cardPhotos';
import {openGrey} from './GreyPicture';
import {readCodeLines} from './readCodeLines';

test.each([
  ['fills a third of a wide photo', 700, 1, 'black'],
  ['nearly fills a wide photo', 1920, 1, 'black'],
  ['lies in very dim light', 1920, 0.07, 'black'],
  ['lies in the shadow on a bright table', 1500, 0.07, 'white'],
])('the code lines of a card that %s are read', async (_, width, light, table) => {
  const card = await createImageBitmap(await (await fetch(CARD_PHOTOS['back-easy-002']!)).blob());
  const canvas = new OffscreenCanvas(1920, 1080);
  const height = (width * card.height) / card.width;
  const pen = canvas.getContext('2d')!;
  pen.fillStyle = table;
  pen.fillRect(0, 0, 1920, 1080);
  pen.filter = `brightness(${light})`;
  pen.drawImage(card, (1920 - width) / 2, (1080 - height) / 2, width, height);
  const photo = await openGrey(await canvas.convertToBlob({type: 'image/jpeg'}), 1600);
  const lines = await readCodeLines(photo);
  expect(lines.at(-1)?.text).toMatch(/^OMBATI<<FELIX<MUTUA</);
});
