import {expect, test} from 'vitest';
import {cardPaletteOf, normaliseHex, orgMarkColoursOf, resolveLogoUri} from './colours';

test.each([
  ['#0a0', '#00AA00'],
  [' #1f6F54 ', '#1F6F54'],
  ['green', null],
  ['#12345678', null],
  [undefined, null],
])('the colour %j is read as %j', (value, hex) => expect(normaliseHex(value)).toBe(hex));

test.each([
  [
    'none',
    {},
    {band: '#008060', onBand: '#FFFFFF', mainColour: '#00B894', tileText: '#008060', tileBorder: false},
  ],
  [
    'a light one',
    {primary: '#ff0'},
    {band: '#FFFF00', onBand: '#101820', tileText: '#101820', tileBorder: true},
  ],
  ['a middle grey', {primary: '#777777'}, {onBand: '#FFFFFF', mainColour: '#777777', tileBorder: false}],
])('text is readable on the colours of an organisation with %s', (_, brand, palette) =>
  expect(cardPaletteOf(brand)).toMatchObject(palette),
);

test('initials are drawn on the main colour, or on white if the main colour is neither light nor dark', () => {
  expect(orgMarkColoursOf({})).toEqual({background: '#00B894', color: '#101820', border: false});
  const {background, color} = orgMarkColoursOf({primary: '#777777'});
  expect([background, color]).toEqual(['#FFFFFF', cardPaletteOf({primary: '#777777'}).band]);
});

test.each([
  ['/logo.svg', 'https://api.example/logo.svg'],
  ['HTTPS://example.org/a.png', 'HTTPS://example.org/a.png'],
  ['//example.org/a.png', null],
  ['logo.svg', null],
  ['/my logo.svg', null],
])('the logo address %j becomes %j', (address, uri) =>
  expect(resolveLogoUri(address, 'https://api.example/')).toBe(uri),
);
