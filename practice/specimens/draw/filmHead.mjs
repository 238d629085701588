// Makes a film of a head that turns and tilts. filmCard.mjs says how Chromium plays a film as its camera.
import {writeFile} from 'node:fs/promises';
import {fileURLToPath} from 'node:url';
import {chromium} from 'playwright';
import {build} from 'vite';
import {testBrowser} from '../../../browser.mjs';

const PICTURES = 90;
const entry = fileURLToPath(new URL('../head/SpecimenHead.ts', import.meta.url));

export async function filmHead(film) {
  const [{output}] = [
    await build({
      configFile: false,
      logLevel: 'error',
      build: {write: false, lib: {entry, formats: ['iife'], name: 'specimen'}},
    }),
  ].flat();
  const browser = await chromium.launch({executablePath: testBrowser()});
  const page = await browser.newPage();
  await page.addScriptTag({content: output[0].code});
  const pictures = await page.evaluate(nodAndTurn, PICTURES);
  await browser.close();
  await writeFile(film, Buffer.concat(pictures.map(picture => Buffer.from(picture, 'base64'))));
}

/** Runs in a page. */
async function nodAndTurn(count) {
  const head = await specimen.SpecimenHead.open('amani', 1280, 720);
  const pictures = [];
  for (let i = 0; i < count; i++) {
    const time = (i / count) * 2 * Math.PI;
    head.turn(30 * Math.sin(time), 0);
    head.tilt(15 * Math.sin(2 * time), 0);
    pictures.push(head.draw().toDataURL('image/jpeg', 0.9).split(',')[1]);
  }
  return pictures;
}

if (process.argv[1] === import.meta.filename) await filmHead(process.argv[2]);
