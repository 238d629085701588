/**
 * The app's colours, fonts, text styles, spaces and sizes by name. A size that only one component needs stays in that
 * component's file. Lengths are in density-independent points.
 */
export const color = {
  // Brand greens. Text is `brandDeep` on light surfaces and `mint` on dark (ink) ones.
  brand: '#00B894',
  brandDeep: '#007A5E',
  brandCardDeep: '#00956F',
  brandHalo: 'rgba(0,184,148,0.18)',
  mint: '#5FE3C0',
  mintSoft: '#E6FAF5',
  mintMid: '#A8EBD9',
  mintOnInk: 'rgba(95,227,192,0.16)',
  mintOnInkStrong: 'rgba(95,227,192,0.32)',
  onBrandMuted: '#0B3B30',
  onBrandFill: 'rgba(255,255,255,0.24)',
  onBrandFillStrong: 'rgba(255,255,255,0.40)',

  // Ink and neutrals.
  ink: '#101820',
  ink2: '#3E4652',
  ink3: '#66707D',
  inkRaised: '#18212B',
  slate: '#4A5562',
  fog: '#F4F6F9',
  fog2: '#E3E7EC',
  white: '#FFFFFF',
  track: '#DDE2E8',
  inputLine: '#D5DAD5',
  sampleLine: '#C3CAC3',

  // Hairlines on light surfaces: ink at low opacity.
  line: 'rgba(16,24,32,0.10)',
  lineStrong: 'rgba(16,24,32,0.24)',
  divider: 'rgba(16,24,32,0.07)',
  cardLine: 'rgba(16,24,32,0.08)',
  outlineSoft: 'rgba(16,24,32,0.16)',

  // Text, lines and fills on ink surfaces.
  onInk: '#FFFFFF',
  onInk86: 'rgba(255,255,255,0.86)',
  onInk80: 'rgba(255,255,255,0.80)',
  onInk74: 'rgba(255,255,255,0.74)',
  onInk64: 'rgba(255,255,255,0.64)',
  onInk55: 'rgba(255,255,255,0.55)',
  onInkLine: 'rgba(255,255,255,0.14)',
  onInkFill: 'rgba(255,255,255,0.08)',
  onInkTrack: 'rgba(255,255,255,0.12)',
  onInkUnfilled: 'rgba(255,255,255,0.22)',
  onInkBorder: 'rgba(255,255,255,0.40)',
  onInkPillLine: 'rgba(255,255,255,0.30)',
  onInkButtonLine: 'rgba(255,255,255,0.18)',
  onInkOutline: 'rgba(255,255,255,0.55)',
  onInkMuted: '#C9D1DA',

  // Press ripples, shadows, and the backdrop that covers the page behind a sheet.
  ripple: 'rgba(16,24,32,0.10)',
  rippleOnInk: 'rgba(255,255,255,0.16)',
  shadow: 'rgba(16,24,32,0.10)',
  shadowStrong: 'rgba(16,24,32,0.35)',
  backdrop: 'rgba(16,24,32,0.62)',

  // `signal` marks what needs attention, `neg` errors and refusals. Texts about either are `signalDeep`.
  signal: '#FF6A3D',
  signalSoft: '#FFE6DD',
  signalDeep: '#B0391A',
  signalHalo: 'rgba(255,106,61,0.14)',
  neg: '#D8413A',
  negSoft: '#FBE7E6',
  pos: '#2563EB',

  // Soft status pills: fill and text.
  okSoft: '#E6F8F2',
  okInk: '#00664E',
  warmSoft: '#FBE7DC',
  warmInk: '#8A3A12',
  greySoft: '#EEF0F2',
  greyInk: '#2A3440',
  amberInk: '#8A5A00',
  amberChipInk: '#7A4A00',
  amberPillInk: '#5A3D00',
  coralPillInk: '#8A2A0C',

  // Tiles and icon badges.
  tileGreen: '#E6F8F2',
  tileBlue: '#E8EFFE',
  tileAmber: '#FFF4D6',
  tileViolet: '#EFEAFE',
  tileCoral: '#FFE9E2',
  tileGrey: '#EEF0F2',
  accentViolet: '#8B6CFF',
  accentGrey: '#C9D1DA',

  // Organisation marks and monograms; `orgBand` is the background where an organisation has no colours of its own.
  org: '#0E7C66',
  orgBand: '#008060',
  orgAccent: '#F4B400',
  orgInk: '#111827',

  // The member card: its small labels, its shadow and fine lines, its QR plate and seal.
  cardLabel: 'rgba(16,24,32,0.78)',
  cardShadow: 'rgba(0,150,122,0.30)',
  cardRosette: 'rgba(255,255,255,0.25)',
  cardWaves: 'rgba(255,255,255,0.13)',
  gold1: '#FBE7A1',
  gold2: '#E9C25A',
  gold3: '#C8962A',
  goldModule: 'rgba(60,40,0,0.82)',
  sealLight: '#FFE7A3',
  sealRim: '#C98F00',

  // Camera screens.
  camera: '#05080B',
  cameraInk: '#0B1117',
  rec: '#E5484D',
  liveDot: '#FF4D4D',
  cameraButton: 'rgba(255,255,255,0.12)',

  // Over the camera's picture: `cameraDim` and `cameraVeil` darken all but the frame for a card or face, `cameraShade`
  // the whole picture. `cameraTaking` tints it during a photo. The others are backgrounds of labels, buttons and
  // messages.
  cameraDim: 'rgba(5,8,11,0.45)',
  cameraShade: 'rgba(5,8,11,0.35)',
  cameraLabel: 'rgba(5,8,11,0.62)',
  cameraLabelOk: 'rgba(0,184,148,0.92)',
  cameraHint: 'rgba(5,8,11,0.70)',
  cameraRetake: 'rgba(16,24,32,0.70)',
  cameraNote: 'rgba(16,24,32,0.90)',
  cameraVeil: 'rgba(5,8,11,0.90)',
  cameraTaking: 'rgba(0,184,148,0.14)',

  // Lines of the rosette behind hero cards; `guillocheGreen` is for camera and signed-out pages.
  guilloche: 'rgba(95,227,192,0.10)',
  guillocheGreen: 'rgba(0,184,148,0.16)',
  guillocheOnBrand: 'rgba(255,255,255,0.22)',
  guillocheOnAmber: 'rgba(90,61,0,0.12)',
};

/** The font families, as fonts.css declares them. Each is a single weight, so styles set no `fontWeight`. */
export const font = {
  regular: 'Archivo-Regular',
  medium: 'Archivo-Medium',
  semibold: 'Archivo-SemiBold',
  bold: 'Archivo-Bold',
  extrabold: 'Archivo-ExtraBold',
  condensed: 'Archivo72-ExtraBold',
  condensedBold: 'Archivo72-Bold',
  mono: 'IBMPlexMono-Regular',
  monoMedium: 'IBMPlexMono-Medium',
  monoSemibold: 'IBMPlexMono-SemiBold',
};

/** Returns a letter spacing in points: the font size times a factor, in either order. */
export const em = (a: number, b: number) => Math.round(a * b * 100) / 100;

const text = (fontFamily: string, fontSize: number, lineHeight: number) => ({
  fontFamily,
  fontSize,
  lineHeight,
});
const tabular = {fontVariant: ['tabular-nums' as const]};

/** Condensed headlines, without extra room above and below their line. */
const display = (fontSize: number, lineFactor: number) => ({
  ...text(font.condensed, fontSize, Math.round(fontSize * lineFactor)),
  includeFontPadding: false,
});
const figure = (fontSize: number, lineFactor: number) => ({...display(fontSize, lineFactor), ...tabular});

/** Small upper-case labels with spaced letters. */
const label = (fontSize: number, lineHeight: number, spacing: number) => ({
  ...text(font.monoSemibold, fontSize, lineHeight),
  letterSpacing: em(fontSize, spacing),
  textTransform: 'uppercase' as const,
});
const code = (fontSize: number, lineHeight: number, spacing: number) => ({
  ...text(font.monoSemibold, fontSize, lineHeight),
  letterSpacing: em(fontSize, spacing),
  ...tabular,
});

export const type = {
  displayHero: display(44, 1.02),
  displayPage: display(34, 1.02),
  displayBar: display(28, 1.05),
  displayCard: display(26, 1.04),
  displayCount: display(24, 1.04),
  cardTitle: text(font.bold, 18, 23),
  sheetTitle: text(font.extrabold, 30, 34),
  heroTitle: text(font.extrabold, 24, 28),
  barTitle: text(font.bold, 15.5, 20),
  barSubtitle: text(font.regular, 12.5, 16),
  badgeCount: text(font.bold, 11.5, 14),
  tag: label(11, 14, 0.06),
  kvLabel: text(font.regular, 15.5, 21),
  kvValue: text(font.semibold, 15.5, 21),
  displayXL: display(46, 1.04),
  displayL: display(32, 1.04),
  displayM: display(27, 1.04),
  displayS: display(23, 1.04),
  title: display(20, 1.1),
  figureXL: figure(60, 1.02),
  figureL: figure(40, 1.02),
  figureM: figure(24, 1.04),
  figureS: figure(19, 1.04),
  lead: text(font.bold, 18, 23),
  bodyL: text(font.regular, 17, 24),
  body: text(font.regular, 16, 23),
  bodyS: text(font.regular, 15, 21),
  small: text(font.regular, 14, 19),
  caption: text(font.regular, 13.5, 18),
  strong: text(font.bold, 16.5, 21),
  strongS: text(font.bold, 15.5, 20),
  button: text(font.bold, 16.5, 21),
  buttonS: text(font.bold, 15, 19),
  link: text(font.bold, 15, 20),
  h1: text(font.extrabold, 30, 34),
  h1L: text(font.extrabold, 34, 38),
  actionTitle: text(font.extrabold, 26, 30),
  section: text(font.extrabold, 23, 28),
  sectionLink: text(font.bold, 16, 21),
  rowTitle: text(font.bold, 18, 23),
  rowSub: text(font.regular, 15.5, 21),
  tileLabel: text(font.bold, 16.5, 20),
  bodyXL: text(font.regular, 17, 24),
  actionLine: {...text(font.semibold, 17, 23), ...tabular},
  buttonL: text(font.extrabold, 19, 24),
  chipText: text(font.bold, 14, 18),
  tabLabel: label(12, 15, 0.06),
  cameraTitle: text(font.extrabold, 17, 21),
  cameraStep: {...text(font.regular, 13.5, 17), ...tabular},
  cameraLine: text(font.bold, 17, 22),
  liveChip: label(11, 14, 0.06),
  livePill: label(12.5, 16, 0.07),
  cardLabel: label(10.5, 13, 0.14),
  cardNumber: code(17, 21, 0.06),
  cardValue: text(font.extrabold, 13.5, 17),
  eyebrow: label(11.5, 15, 0.08),
  chip: label(12, 15, 0.08),
  tab: label(12, 15, 0.08),
  code: code(14, 19, 0.04),
  codeL: code(26, 30, 0.05),
  monoStatus: label(12, 16, 0.08),
};

/** Steps of spacing, followed by the margins of screens, sheets and cards. */
export const space = {
  xxs: 2,
  xs: 4,
  s: 8,
  m: 12,
  l: 16,
  xl: 20,
  xxl: 24,
  xxxl: 32,
  gutter: 16,
  section: 14,
  sheetGap: 12,
  sheetTop: 16,
  card: 14,
};

/** Corner radii; 999 gives fully rounded ends. */
export const radius = {
  chip: 6,
  tag: 999,
  s: 10,
  m: 12,
  button: 999,
  pill: 999,
  card: 22,
  cardL: 22,
  hero: 22,
  sheet: 22,
  barButton: 12,
  tile: 10,
  tileL: 18,
  action: 28,
  tabBlock: 22,
  full: 999,
};

/** Fixed sizes of controls and marks. */
export const size = {
  touch: 44,
  button: 52,
  buttonS: 48,
  buttonXS: 44,
  buttonL: 58,
  tabBar: 72,
  tabIcon: 26,
  monogram: 36,
  tileIcon: 56,
  tileGlyph: 36,
  rowL: 76,
  cameraButton: 46,
  autoRing: 82,
  cameraPanel: 236,
};
