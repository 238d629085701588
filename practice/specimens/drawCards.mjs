// Draws invented specimen ID cards and photographs of them, with the fields a reader must find.
//   node make.mjs OUT [--count 100] [--seed 1] [--level easy|middling|hard|mixed] [--side back|front|both] [--max-kb 250]
// Needs: npm i playwright-core, a Chromium, and the typeface OCR-B (Debian: chromium, fonts-ocr-b).
import {mkdir, writeFile} from 'node:fs/promises';
import {join} from 'node:path';
import {parseArgs} from 'node:util';
import {chromium} from 'playwright-core';

const {
  values: option,
  positionals: [out = 'photos'],
} = parseArgs({
  allowPositionals: true,
  options: {
    count: {type: 'string', default: '12'},
    seed: {type: 'string', default: '1'},
    level: {type: 'string', default: 'mixed'},
    side: {type: 'string', default: 'back'},
    'max-kb': {type: 'string', default: '250'},
  },
});

// ---- chance, repeatable by seed ----
function randomFrom(seed) {
  let a = seed >>> 0;
  return () => {
    a = (a + 0x6d2b79f5) | 0;
    let t = Math.imul(a ^ (a >>> 15), 1 | a);
    t = (t + Math.imul(t ^ (t >>> 7), 61 | t)) ^ t;
    return ((t ^ (t >>> 14)) >>> 0) / 4294967296;
  };
}
const random = randomFrom(Number(option.seed) * 7919);
const between = (low, high) => low + random() * (high - low);
const whole = (low, high) => Math.floor(between(low, high + 1));
const pick = list => list[whole(0, list.length - 1)];
const digits = n => Array.from({length: n}, () => whole(0, 9)).join('');

// ---- people ----
const women =
  'GRACE MERCY FAITH JOYCE ESTHER LUCY PURITY CAROLINE BEATRICE ZAINAB HALIMA AMINA FATUMA NJERI WAMBUI CHEBET JEPKOSGEI ADHIAMBO AKINYI MORAA KEMUNTO MWENDE NDUKU WANZA NEKESA NALIAKA LILIAN QUEENTER EVERLYNE'.split(
    ' ',
  );
const men =
  'PETER JOHN JAMES BRIAN KEVIN DENNIS SAMUEL VICTOR COLLINS FELIX YUSUF HASSAN ABDI IBRAHIM KIPROTICH KIBET KIPKEMBOI OTIENO OCHIENG ODHIAMBO MUTUA MUSYOKA KYALO MWANGI KAMAU GITONGA WAFULA BARASA NYONGESA ZACHARY'.split(
    ' ',
  );
const families =
  'WANJIRU KARIUKI NJOROGE KINYANJUI GATHONI OMONDI OWINO OKOTH ACHIENG ONYANGO CHEPKOECH ROTICH KIPLAGAT LANGAT KOSKEI MUTISO KILONZO NDAMBUKI MUTHONI MURIITHI KIRIMI WEKESA SIMIYU KHAEMBA MAKOKHA NYABOKE ONDIEKI OMBATI MOHAMED HUSSEIN ADAN FARAH MWAKIO MZUNGU KAZUNGU LEKISHON SAITOTI EKIRU KWAMBOKA QASSIM XABISO'
    .split(' ')
    .concat('OTIENO OWUOR');
const places = 'NAKURU KISUMU MACHAKOS ELDORET GARISSA KILIFI EMBU KITALE NYERI LODWAR'.split(' ');

function person() {
  const sex = pick(['F', 'M']);
  const given = Array.from({length: whole(1, 2)}, () => pick(sex === 'F' ? women : men));
  const date = (from, to) =>
    `${whole(from, to)}-${String(whole(1, 12)).padStart(2, '0')}-${String(whole(1, 28)).padStart(2, '0')}`;
  return {
    surname: pick(families),
    givenNames: [...new Set(given)].join(' '),
    sex,
    birth: date(1941, 2007),
    expiry: date(2027, 2036),
    documentNumber: random() < 0.5 ? digits(9) : pick(['AB', 'KA', 'SQ', 'ZO']) + digits(7),
    idNumber: digits(8),
    place: pick(places),
  };
}

// ---- the code lines: three of 30 characters, with check digits ----
function checkDigit(text) {
  const value = c => (c === '<' ? 0 : parseInt(c, 36));
  return String([...text].reduce((sum, c, i) => sum + value(c) * [7, 3, 1][i % 3], 0) % 10);
}

function codeLines(p) {
  const short = date => date.slice(2).replaceAll('-', '');
  const withCheck = text => text + checkDigit(text);
  const one = ('IDKEN' + withCheck(p.documentNumber) + (random() < 0.6 ? p.idNumber : '')).padEnd(30, '<');
  const two =
    withCheck(short(p.birth)) +
    p.sex +
    withCheck(short(p.expiry)) +
    'KEN' +
    (random() < 0.3 ? p.idNumber : '').padEnd(11, '<');
  const three = `${p.surname}<<${p.givenNames}`.replace(/[ -]/g, '<').padEnd(30, '<').slice(0, 30);
  return [one, two + checkDigit(one.slice(5) + two.slice(0, 7) + two.slice(8, 15) + two.slice(18)), three];
}

// ---- the card, in tenths of a millimetre (856 by 540) ----
const tints = [
  ['#e6efe2', '#7fa98a'],
  ['#f1e9dc', '#b98f6a'],
  ['#e3ecf3', '#6f95b5'],
  ['#f0e4ea', '#b07c95'],
];

function guilloche(colour) {
  const wave = (y, height, step, phase) => {
    let path = '';
    for (let x = 0; x <= 856; x += 8)
      path += `${x ? 'L' : 'M'}${x} ${(y + height * Math.sin(x / step + phase)).toFixed(1)}`;
    return `<path d="${path}"/>`;
  };
  const lines = Array.from(
    {length: 46},
    (_, i) => wave(i * 12, 16, 38 + (i % 5) * 4, i / 3) + wave(i * 12, 9, 21, -i / 2),
  );
  return `<g fill="none" stroke="${colour}" stroke-width="0.9" opacity="0.5">${lines.join('')}</g>`;
}

const text = (x, y, size, content, more = '') =>
  `<text x="${x}" y="${y}" font-size="${size}" ${more}>${content}</text>`;
const field = (x, y, label, content) =>
  text(x, y, 13, label, 'fill="#666"') + text(x, y + 24, 23, content, 'font-weight="bold"');

function card(content) {
  const [paper, ink] = pick(tints);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1712" height="1080" viewBox="0 0 856 540" font-family="Liberation Sans, Arial, sans-serif" fill="#222">
    <rect width="856" height="540" fill="${paper}"/>${guilloche(ink)}
    ${text(428, 300, 120, 'SPECIMEN', `text-anchor="middle" font-weight="bold" fill="${ink}" opacity="0.3" transform="rotate(-14 428 270)"`)}
    ${content}</svg>`;
}

const back = (p, lines) =>
  card(`
  ${text(40, 45, 20, 'SPECIMEN – NOT A VALID DOCUMENT', 'font-weight="bold" fill="#a33"')}
  ${field(40, 80, 'COUNTY OF BIRTH', p.place)}${field(40, 135, 'PLACE OF ISSUE', pick(places))}${field(40, 190, 'CARD SERIAL', digits(9))}
  ${text(40, 255, 12, 'This drawing is for testing readers. It belongs to nobody and proves nothing.')}
  <g transform="translate(620 70)" fill="none" stroke="#555" stroke-width="3">${[14, 26, 38, 50, 62].map(r => `<ellipse cx="75" cy="85" rx="${r}" ry="${r * 1.25}"/>`).join('')}</g>
  <rect y="330" width="856" height="210" fill="#fff" opacity="${between(0.2, 0.8).toFixed(2)}"/>
  ${lines.map((line, row) => [...line].map((c, i) => text((47 + i * 25.4).toFixed(1), 392 + row * 42.3, 33.6, c === '<' ? '&lt;' : c, 'font-family="OCRB, OCR-B, \'OCR B\'" fill="#181818"')).join('')).join('')}`);

const front = p =>
  card(`
  ${text(428, 50, 26, 'SPECIMEN IDENTITY CARD', 'text-anchor="middle" font-weight="bold"')}
  <rect x="40" y="90" width="215" height="270" fill="#fff" opacity="0.7"/>
  <g fill="#8a6f5c"><circle cx="147" cy="190" r="52"/><path d="M60 358q0-95 87-95t87 95z" fill="#567"/><path d="M95 180a52 56 0 0 1 104 0q-52-42-104 0z" fill="#222"/></g>
  ${field(290, 105, 'SURNAME', p.surname)}${field(290, 165, 'GIVEN NAMES', p.givenNames)}${field(290, 225, 'SEX', p.sex)}${field(430, 225, 'DATE OF BIRTH', p.birth.split('-').reverse().join('.'))}
  ${field(290, 285, 'PLACE OF BIRTH', p.place)}${field(290, 345, 'ID NUMBER', p.idNumber)}${field(520, 345, 'DATE OF EXPIRY', p.expiry.split('-').reverse().join('.'))}
  ${text(40, 500, 14, 'Invented person. Not a valid document.', 'fill="#a33"')}`);

// ---- what lies under it: wood, a check cloth, or a page of print ----
function table() {
  const [dark, light] = pick([
    ['#5c4634', '#6b523d'],
    ['#3a3c40', '#44474c'],
    ['#b0a89e', '#bdb5aa'],
    ['#78807a', '#3f5f6a'],
  ]);
  const wood = Array.from(
    {length: 40},
    (_, i) =>
      `<path d="M0 ${i * 30}q400 ${whole(-30, 30)} 800 0t800 0" stroke="${light}" stroke-width="${whole(3, 12)}" fill="none"/>`,
  );
  const cloth = Array.from(
    {length: 27},
    (_, i) =>
      `<path d="M${i * 60} 0v1200M0 ${i * 60}h1600" stroke="${light}" stroke-width="26" opacity="0.5"/>`,
  );
  const page = Array.from({length: 40}, (_, i) =>
    text(
      whole(20, 60),
      i * 34,
      24,
      Array.from({length: 14}, () => pick([...women, ...places, digits(5)]).toLowerCase()).join(' '),
      'fill="#333"',
    ),
  );
  const [paper, pattern] = pick([
    [dark, wood],
    [dark, cloth],
    ['#e8e6e0', page],
  ]);
  return `<svg xmlns="http://www.w3.org/2000/svg" width="1600" height="1200" font-family="Liberation Serif, serif"><rect width="1600" height="1200" fill="${paper}"/>${pattern.join('')}</svg>`;
}

// ---- the photograph: how far each fault goes at each level ----
const levels = {
  easy: {tilt: 1.5, lean: 0.01, blur: [0.3, 0.7], shade: 0.15, glare: 0, noise: 3, quality: 0.8},
  middling: {tilt: 5, lean: 0.04, blur: [0.6, 1.5], shade: 0.4, glare: 0.25, noise: 6, quality: 0.65},
  hard: {tilt: 9, lean: 0.1, blur: [2.2, 4], shade: 0.8, glare: 0.7, noise: 16, quality: 0.4},
};

function fault(level) {
  const l = levels[level];
  const width = pick([1600, 1280]);
  return {
    width,
    height: Math.round(width * between(0.66, 0.75)),
    cover: between(0.75, 0.87),
    tilt: (between(-l.tilt, l.tilt) * Math.PI) / 180,
    lean: [between(-l.lean, l.lean), between(-l.lean, l.lean)],
    shift: [between(-0.04, 0.04), between(-0.04, 0.04)],
    blur: (between(...l.blur) * width) / 1600,
    smear: between(0, l.blur[1]) * (width / 1600),
    smearAngle: between(0, Math.PI),
    shade: between(0, l.shade),
    shadeAngle: between(0, 2 * Math.PI),
    glare: between(0, l.glare),
    glareAt: [between(0.1, 0.9), between(0.1, 0.9)],
    light: between(0.75, 1.08),
    warmth: between(-0.08, 0.08),
    noise: between(0.5, 1) * l.noise,
    thumb: pick([-1, 0, 1]),
    skin: pick(['#5a3a28', '#7a5238', '#3f291d']),
    quality: l.quality,
    seed: whole(1, 1e9),
  };
}

// Runs in the page: lays the card on a table, sees it through a poor camera, and answers a JPEG.
async function photograph({svg, under, f, maxBytes}) {
  const load = async source => {
    const image = new Image();
    image.src = 'data:image/svg+xml,' + encodeURIComponent(source);
    await image.decode();
    return image;
  };
  const image = await load(svg);
  const sheet = new OffscreenCanvas(image.width, image.height).getContext('2d', {willReadFrequently: true});
  sheet.drawImage(image, 0, 0);
  const card = sheet.getImageData(0, 0, image.width, image.height);
  const canvas = new OffscreenCanvas(f.width, f.height);
  const paint = canvas.getContext('2d', {willReadFrequently: true});
  paint.drawImage(await load(under), 0, 0);
  const photo = paint.getImageData(0, 0, f.width, f.height);

  let a = f.seed;
  const random = () => (a = (Math.imul(a, 1664525) + 1013904223) >>> 0) / 4294967296;
  const [cos, sin] = [Math.cos(f.tilt), Math.sin(f.tilt)];
  const perPixel = card.width / (f.width * f.cover);
  for (let y = 0; y < f.height; y++) {
    for (let x = 0; x < f.width; x++) {
      const dx = x - f.width * (0.5 + f.shift[0]);
      const dy = y - f.height * (0.5 + f.shift[1]);
      const depth = 1 + (f.lean[0] * dx + f.lean[1] * dy) / (f.width / 2);
      const u = ((cos * dx + sin * dy) / depth) * perPixel + card.width / 2;
      const v = ((cos * dy - sin * dx) / depth) * perPixel + card.height / 2;
      const to = (y * f.width + x) * 4;
      const inside = u >= 0 && v >= 0 && u < card.width - 1 && v < card.height - 1;
      if (!inside) continue;
      const [i, j] = [Math.floor(u), Math.floor(v)];
      const [s, t] = [u - i, v - j];
      for (let c = 0; c < 3; c++) {
        const at = (j * card.width + i) * 4 + c;
        photo.data[to + c] =
          (card.data[at] * (1 - s) + card.data[at + 4] * s) * (1 - t) +
          (card.data[at + card.width * 4] * (1 - s) + card.data[at + card.width * 4 + 4] * s) * t;
      }
    }
  }
  paint.putImageData(photo, 0, 0);
  if (f.thumb) {
    // holding the card at its side, above the code lines
    paint.fillStyle = f.skin;
    paint.beginPath();
    paint.ellipse(
      f.width * (0.5 + f.shift[0] + f.thumb * f.cover * 0.53),
      f.height * 0.4,
      f.width * 0.07,
      f.width * 0.03,
      f.thumb * -0.3,
      0,
      7,
    );
    paint.fill();
  }

  const copy = new OffscreenCanvas(f.width, f.height);
  copy.getContext('2d').drawImage(canvas, 0, 0);
  for (let i = 1; i <= 4; i++) {
    // a moving hand
    paint.globalAlpha = 1 / (i + 1);
    paint.drawImage(
      copy,
      Math.cos(f.smearAngle) * f.smear * (i / 2),
      Math.sin(f.smearAngle) * f.smear * (i / 2),
    );
  }
  paint.globalAlpha = 1;
  copy.getContext('2d').drawImage(canvas, 0, 0);
  paint.filter = `blur(${f.blur}px)`;
  paint.drawImage(copy, 0, 0);
  paint.filter = 'none';

  const seen = paint.getImageData(0, 0, f.width, f.height);
  for (let y = 0, at = 0; y < f.height; y++) {
    for (let x = 0; x < f.width; x++, at += 4) {
      const [px, py] = [x / f.width - 0.5, y / f.height - 0.5];
      const light =
        f.light * (1 + f.shade * 1.4 * (px * Math.cos(f.shadeAngle) + py * Math.sin(f.shadeAngle)));
      const far = ((x / f.width - f.glareAt[0]) ** 2 + (y / f.height - f.glareAt[1]) ** 2) / 0.02;
      const glare = 255 * f.glare * Math.exp(-far);
      const noise = (random() + random() + random() - 1.5) * 2 * f.noise;
      for (let c = 0; c < 3; c++)
        seen.data[at + c] = seen.data[at + c] * light * (1 + f.warmth * (c - 1)) + glare + noise;
    }
  }
  paint.putImageData(seen, 0, 0);
  if (f.noise > 2) {
    // phones smooth their noise
    copy.getContext('2d').drawImage(canvas, 0, 0);
    paint.filter = 'blur(0.6px)';
    paint.drawImage(copy, 0, 0);
    paint.filter = 'none';
  }

  let jpeg;
  for (let quality = f.quality; quality > 0.1; quality -= 0.05) {
    jpeg = await canvas.convertToBlob({type: 'image/jpeg', quality});
    if (jpeg.size <= maxBytes) break;
  }
  const bytes = new Uint8Array(await jpeg.arrayBuffer());
  let binary = '';
  for (let i = 0; i < bytes.length; i += 32768)
    binary += String.fromCharCode(...bytes.subarray(i, i + 32768));
  return btoa(binary);
}

// ---- all of it ----
const browser = await chromium.launch({
  executablePath: process.env.CHROMIUM ?? '/usr/bin/chromium',
  args: ['--no-sandbox'],
});
const page = await browser.newPage();
await mkdir(out, {recursive: true});
const expected = [];
const count = Number(option.count);
for (let i = 0; i < count; i++) {
  const level =
    option.level === 'mixed' ? ['easy', 'middling', 'hard'][Math.floor((i * 3) / count)] : option.level;
  const side = option.side === 'both' ? (i % 4 === 3 ? 'front' : 'back') : option.side;
  const {place, ...fields} = person();
  const lines = codeLines(fields);
  const file = `${side}-${level}-${String(i + 1).padStart(3, '0')}.jpg`;
  const svg = side === 'back' ? back({...fields, place}, lines) : front({...fields, place});
  const jpeg = await page.evaluate(photograph, {
    svg,
    under: table(),
    f: fault(level),
    maxBytes: Number(option['max-kb']) * 1000,
  });
  await writeFile(join(out, file), Buffer.from(jpeg, 'base64'));
  expected.push({file, side, level, ...fields, ...(side === 'back' && {lines})});
}
await writeFile(
  join(out, 'expected.json'),
  '[\n' + expected.map(e => '  ' + JSON.stringify(e)).join(',\n') + '\n]\n',
);
await browser.close();
console.log(`${count} photos in ${out}`);
