import {color} from './theme';

/** The colours of badges and tiles: the background, the filled layer of a glyph, and the lines of an icon. */
export const TILE_TONES = {
  green: {tint: color.tileGreen, accent: color.brand, stroke: color.brandDeep},
  blue: {tint: color.tileBlue, accent: color.pos, stroke: color.pos},
  amber: {tint: color.tileAmber, accent: color.orgAccent, stroke: color.amberInk},
  violet: {tint: color.tileViolet, accent: color.accentViolet, stroke: color.accentViolet},
  coral: {tint: color.tileCoral, accent: color.signal, stroke: color.signalDeep},
  grey: {tint: color.tileGrey, accent: color.accentGrey, stroke: color.greyInk},
  ink: {tint: color.ink, accent: color.mint, stroke: color.white},
  fog: {tint: color.fog, accent: color.accentGrey, stroke: color.ink3},
};
export type TileTone = keyof typeof TILE_TONES;

const glyph = (tone: TileTone, fill: string, line: string) => ({tone, fill, line});

/** Drawings on a 32 by 32 grid in two layers: a filled one under an outlined one. */
export const TILE_GLYPHS = {
  elections: glyph('green', 'M7 16h18v10H7z', 'M6 16h20v10H6z M10 16V7.5h12V16 M13 11.5l2 2 4-4'),
  results: glyph(
    'blue',
    'M7 18h4v8H7z M14 12h4v14h-4z M21 7h4v19h-4z',
    'M5 26.5h22 M7 18h4v8.5 M14 12h4v14.5 M21 7h4v19.5',
  ),
  give: glyph(
    'amber',
    'M16 25s-9-5.2-9-11.2A4.8 4.8 0 0 1 16 11a4.8 4.8 0 0 1 9 2.8C25 19.8 16 25 16 25z',
    'M16 25.5s-9.5-5.4-9.5-11.6A5 5 0 0 1 16 11a5 5 0 0 1 9.5 2.9c0 6.2-9.5 11.6-9.5 11.6z',
  ),
  identity: glyph(
    'violet',
    'M11 12a5 5 0 1 0 10 0a5 5 0 1 0 -10 0',
    'M5 10V7a2 2 0 0 1 2-2h3 M22 5h3a2 2 0 0 1 2 2v3 M27 22v3a2 2 0 0 1-2 2h-3 M10 27H7a2 2 0 0 1-2-2v-3 M11 12a5 5 0 1 0 10 0a5 5 0 1 0 -10 0 M9.5 24c1.2-3 3.6-4.5 6.5-4.5s5.3 1.5 6.5 4.5',
  ),
  messages: glyph('coral', 'M6 8h20v13H13l-6 5V8z', 'M5.5 7.5h21v14H13.5l-7 5.5V7.5z M10.5 13h11 M10.5 17h7'),
  help: glyph(
    'grey',
    'M6 16a10 10 0 1 0 20 0a10 10 0 1 0 -20 0',
    'M6 16a10 10 0 1 0 20 0a10 10 0 1 0 -20 0 M12.8 12.8a3.3 3.3 0 0 1 6.4 1.1c0 2.2-3.2 2.8-3.2 4.6 M16 22.5h.01',
  ),
  ward: glyph(
    'amber',
    'M16 28s9-8.2 9-15a9 9 0 0 0-18 0c0 6.8 9 15 9 15z',
    'M16 28.5s9.5-8.5 9.5-15.5a9.5 9.5 0 0 0-19 0c0 7 9.5 15.5 9.5 15.5z M13 13a3 3 0 1 0 6 0a3 3 0 1 0 -6 0',
  ),
  receipt: glyph(
    'green',
    'M9 5h14v22l-3.5-2.4L16 27l-3.5-2.4L9 27z',
    'M8 4.5h16v23l-4-2.6-4 2.6-4-2.6-4 2.6z M12 11h8 M12 16h8',
  ),
};
export type TileGlyph = keyof typeof TILE_GLYPHS;
