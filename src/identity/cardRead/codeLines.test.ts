import {expect, test} from 'vitest';
import {findTd1Lines, normaliseLine} from './codeLines';

const one = 'IDKEN243524307264175738<<<<<<<';
const two = '8701129M3310104KEN64175738<<<2';
const three = 'CHEPKOECH<<HASSAN<KAMAU<<<<<<<';
const printedText = 'RETURN TO<ANY POLICE STATION<OR CHIEF';

test('a line is reduced to capitals, digits and "<", without spaces', () => {
  expect(normaliseLine(' idKen 24«‹〈＜.é')).toBe('IDKEN24<<<<<<');
});

test.each([
  ['are found among other text', ['REPUBLIC', one, two, three, 'Serial 4711'], [one, two, three]],
  ['begin with the document code', [one, two, three, printedText], [one, two, three]],
  [
    'are the last three if the document code comes too late',
    [printedText, two, one, three],
    [two, one, three],
  ],
  [
    'are the last three if there is no document code',
    [printedText, `X${one.slice(1)}`, two, three],
    [`X${one.slice(1)}`, two, three],
  ],
  ['are cut or padded to 30 characters', [`${one}<<<<`, two, three.slice(0, 24)], [one, two, three]],
  [
    'are found even if the middle one has no "<"',
    [one, '8701129M3310104KEN641757382', three],
    [one, '8701129M3310104KEN641757382<<<', three],
  ],
  ['are not found if there are only two', [one, two, 'NAIROBI'], null],
  ['are not found if one is too short', [one, two, three.slice(0, 23)], null],
  ['are not found if one is too long', [one, two, `${three}<<<<<`], null],
  ['are not found in long text without "<"', [one, two, 'CHEPKOECHHASSANKAMAUNAIROBI'], null],
])('the code lines %s', (_, texts, found) => {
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
