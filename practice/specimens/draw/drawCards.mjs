import {execFileSync} from 'node:child_process';
import {mkdir, writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import {chromium} from 'playwright';
import {testBrowser} from '../../../browser.mjs';
import {drawBack, drawFront, drawTable} from './drawings.mjs';
import {codeLines, inventPerson} from './people.mjs';
import {photograph, photoSettings} from './photograph.mjs';
import {seedRandom} from './random.mjs';

const MAX_BYTES = 250_000;

/**
 * Draws invented cards and saves photographs of them in a folder, with a file expected.json that lists what is on each
 * card. Levels: easy, middling and hard.
 */
export async function drawCards(folder, {count = 100, level = 'middling', side = 'back', seed = 1} = {}) {
  installCodeTypeface();
  seedRandom(seed);
  await mkdir(folder, {recursive: true});
  const browser = await chromium.launch({executablePath: testBrowser()});
  const page = await browser.newPage();
  const expected = [];
  for (let number = 1; number <= count; number++) {
    const {place, ...fields} = inventPerson();
    const lines = codeLines(fields);
    const cardSvg = side === 'back' ? drawBack({...fields, place}, lines) : drawFront({...fields, place});
    const scene = {cardSvg, tableSvg: drawTable(), settings: photoSettings(level), maxBytes: MAX_BYTES};
    const file = `${side}-${level}-${String(number).padStart(3, '0')}.jpg`;
    await writeFile(join(folder, file), Buffer.from(await page.evaluate(photograph, scene), 'base64'));
    expected.push({file, side, level, ...fields, ...(side === 'back' && {lines})});
  }
  await browser.close();
  await writeFile(join(folder, 'expected.json'), `${JSON.stringify(expected, null, 2)}\n`);
}

/** Without the typeface OCR-B, the browser would draw the code lines in another one, and nobody would notice. */
function installCodeTypeface() {
  const isInstalled = () => /OCR.?B/i.test(execFileSync('fc-list', {encoding: 'utf8'}));
  if (isInstalled()) return;
  if (process.getuid?.() === 0) {
    execFileSync('sh', ['-c', 'apt-get update && apt-get install -y fonts-ocr-b'], {stdio: 'ignore'});
  }
  if (!isInstalled()) throw new Error('Install the typeface OCR-B first (on Debian: fonts-ocr-b).');
}
