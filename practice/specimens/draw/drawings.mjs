/** Cards and tables as SVG. A card is measured in tenths of a millimetre: 856 by 540. */

import {places, women} from './people.mjs';
import {between, digits, pick, wholeNumber} from './random.mjs';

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

export const drawBack = (p, lines) =>
  card(`
  ${text(40, 45, 20, 'SPECIMEN – NOT A VALID DOCUMENT', 'font-weight="bold" fill="#a33"')}
  ${field(40, 80, 'COUNTY OF BIRTH', p.place)}${field(40, 135, 'PLACE OF ISSUE', pick(places))}${field(40, 190, 'CARD SERIAL', digits(9))}
  ${text(40, 255, 12, 'This drawing is for testing readers. It belongs to nobody and proves nothing.')}
  <g transform="translate(620 70)" fill="none" stroke="#555" stroke-width="3">${[14, 26, 38, 50, 62].map(r => `<ellipse cx="75" cy="85" rx="${r}" ry="${r * 1.25}"/>`).join('')}</g>
  <rect y="330" width="856" height="210" fill="#fff" opacity="${between(0.2, 0.8).toFixed(2)}"/>
  ${lines.map((line, row) => [...line].map((c, i) => text((47 + i * 25.4).toFixed(1), 392 + row * 42.3, 33.6, c === '<' ? '&lt;' : c, 'font-family="OCRB, OCR-B, \'OCR B\'" fill="#181818"')).join('')).join('')}`);

export const drawFront = p =>
  card(`
  ${text(428, 50, 26, 'SPECIMEN IDENTITY CARD', 'text-anchor="middle" font-weight="bold"')}
  <rect x="40" y="90" width="215" height="270" fill="#fff" opacity="0.7"/>
  <g fill="#8a6f5c"><circle cx="147" cy="190" r="52"/><path d="M60 358q0-95 87-95t87 95z" fill="#567"/><path d="M95 180a52 56 0 0 1 104 0q-52-42-104 0z" fill="#222"/></g>
  ${field(290, 105, 'SURNAME', p.surname)}${field(290, 165, 'GIVEN NAMES', p.givenNames)}${field(290, 225, 'SEX', p.sex)}${field(430, 225, 'DATE OF BIRTH', p.birth.split('-').reverse().join('.'))}
  ${field(290, 285, 'PLACE OF BIRTH', p.place)}${field(290, 345, 'ID NUMBER', p.idNumber)}${field(520, 345, 'DATE OF EXPIRY', p.expiry.split('-').reverse().join('.'))}
  ${text(40, 500, 14, 'Invented person. Not a valid document.', 'fill="#a33"')}`);

/** Draws a table top: wood, a check cloth or a page of print. */
export function drawTable() {
  const [dark, light] = pick([
    ['#5c4634', '#6b523d'],
    ['#3a3c40', '#44474c'],
    ['#b0a89e', '#bdb5aa'],
    ['#78807a', '#3f5f6a'],
  ]);
  const wood = Array.from(
    {length: 40},
    (_, i) =>
      `<path d="M0 ${i * 30}q400 ${wholeNumber(-30, 30)} 800 0t800 0" stroke="${light}" stroke-width="${wholeNumber(3, 12)}" fill="none"/>`,
  );
  const cloth = Array.from(
    {length: 27},
    (_, i) =>
      `<path d="M${i * 60} 0v1200M0 ${i * 60}h1600" stroke="${light}" stroke-width="26" opacity="0.5"/>`,
  );
  const page = Array.from({length: 40}, (_, i) =>
    text(
      wholeNumber(20, 60),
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
