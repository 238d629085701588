import {expect, test} from 'vitest';
import {findTd1Lines, normaliseLine} from './codeLines';

const one = 'IDKEN243524307264175738<<<<<<<';
const two = '8701129M3310104KEN64175738<<<2';
const three = 'CHEPKOECH<<HASSAN<KAMAU<<<<<<<';
const print = 'RETURN TO<ANY POLICE STATION<OR CHIEF';

test('a line is reduced to capitals, digits and "<"', () => {
  expect(normaliseLine(' idKen 24«‹〈＜.é')).toBe('IDKEN24<<<<<<');
});

test.each([
  ['among other print', ['REPUBLIC', one, two, three, 'Serial 4711'], [one, two, three]],
  ['from the document code on', [one, two, three, print], [one, two, three]],
  ['from the end, when the document code comes too late', [print, two, one, three], [two, one, three]],
  [
    'from the end, without a document code',
    [print, `X${one.slice(1)}`, two, three],
    [`X${one.slice(1)}`, two, three],
  ],
  ['cut or filled to 30 characters', [`${one}<<<<`, two, three.slice(0, 24)], [one, two, three]],
  [
    'the dates without a filler',
    [one, '8701129M3310104KEN641757382', three],
    [one, '8701129M3310104KEN641757382<<<', three],
  ],
  ['not at all, when only two are there', [one, two, 'NAIROBI'], null],
  ['not at all, when one is too short', [one, two, three.slice(0, 23)], null],
  ['not at all, when one is too long', [one, two, `${three}<<<<<`], null],
  ['not at all in long print without fillers', [one, two, 'CHEPKOECHHASSANKAMAUNAIROBI'], null],
])('the code lines are found %s', (_, texts, found) => {
  expect(findTd1Lines(texts.join('\n'))).toEqual(found);
});

test('recognised lines are put in order from top to bottom', () => {
  const lines = [
    {text: three, y: 410},
    {text: one, y: 320},
    {text: two, y: 365.5},
  ];
  expect(findTd1Lines(lines)).toEqual([one, two, three]);
});
