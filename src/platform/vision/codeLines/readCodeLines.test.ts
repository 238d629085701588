import {expect, test} from 'vitest';
import {CARD_PHOTOS} from '../../../../practice/specimens/cardPhotos';
import {openGrey} from './GreyPicture';
import {readCodeLines} from './readCodeLines';

test.each([
  ['fills a third of', 700],
  ['nearly fills', 1920],
])('the code lines of a card that %s a wide photo are read', async (_, width) => {
  const card = await createImageBitmap(await (await fetch(CARD_PHOTOS['back-easy-002']!)).blob());
  const canvas = new OffscreenCanvas(1920, 1080);
  const height = (width * card.height) / card.width;
  canvas.getContext('2d')!.drawImage(card, (1920 - width) / 2, (1080 - height) / 2, width, height);
  const photo = await openGrey(await canvas.convertToBlob({type: 'image/jpeg'}), 1600);
  const lines = await readCodeLines(photo);
  expect(lines.at(-1)?.text).toMatch(/^OMBATI<<FELIX<MUTUA</);
});
