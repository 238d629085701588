// Makes a film of one photo, which Chromium can play as its camera:
//   node practice/specimens/draw/filmCard.mjs practice/specimens/cards/back-easy-001.jpg card.mjpeg
//   chromium --use-fake-device-for-media-stream --use-fake-ui-for-media-stream \
//     --use-file-for-fake-video-capture=card.mjpeg http://localhost:4173/practice/reading/
import {readFile, writeFile} from 'node:fs/promises';
import {chromium} from 'playwright';
import {testBrowser} from '../../../browser.mjs';

const PICTURES = 30;

export async function filmCard(photo, film) {
  const browser = await chromium.launch({executablePath: testBrowser()});
  const page = await browser.newPage();
  const picture = await page.evaluate(evenSized, await readFile(photo, 'base64'));
  await browser.close();
  await writeFile(film, Buffer.concat(Array(PICTURES).fill(Buffer.from(picture, 'base64'))));
}

/** Runs in a page. Makes the photo's width and height even, since Chromium ends a film with an odd height. */
async function evenSized(base64) {
  const image = new Image();
  image.src = `data:image/jpeg;base64,${base64}`;
  await image.decode();
  const canvas = document.createElement('canvas');
  canvas.width = image.width - (image.width % 2);
  canvas.height = image.height - (image.height % 2);
  canvas.getContext('2d').drawImage(image, 0, 0);
  return canvas.toDataURL('image/jpeg', 0.95).split(',')[1];
}

if (process.argv[1] === import.meta.filename) await filmCard(process.argv[2], process.argv[3]);
