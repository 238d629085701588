import {color} from '../../ui';

export const WHITE = color.white;
export const INK = color.ink;
/** The lowest contrast at which small text is readable, as WCAG AA has it. */
export const AA_SMALL_TEXT = 4.5;

const QUILLMERE_BRAND = {primary: color.brand, secondary: color.orgBand};

/** Returns a colour as #RRGGBB, or null if the value is no such colour. */
export function normaliseHex(value: unknown): string | null {
  const digits = typeof value === 'string' && /^#([\da-f]{3}|[\da-f]{6})$/i.exec(value.trim())?.[1];
  if (!digits) return null;
  return `#${digits.length === 3 ? digits.replace(/./g, '$&$&') : digits}`.toUpperCase();
}

const channelsOf = (hex: string) => [1, 3, 5].map(at => Number.parseInt(hex.slice(at, at + 2), 16));

export function mixHex(from: string, to: string, share: number) {
  const target = channelsOf(to);
  const mixed = channelsOf(from).map((channel, index) =>
    Math.round(channel + (target[index]! - channel) * share),
  );
  return `#${mixed.map(channel => channel.toString(16).padStart(2, '0')).join('')}`.toUpperCase();
}

/** Returns the relative luminance of a colour as WCAG 2 defines it, from 0 to 1. */
export function relativeLuminance(hex: string) {
  const [red = 0, green = 0, blue = 0] = channelsOf(hex).map(channel => {
    const light = channel / 255;
    return light <= 0.03928 ? light / 12.92 : ((light + 0.055) / 1.055) ** 2.4;
  });
  return 0.2126 * red + 0.7152 * green + 0.0722 * blue;
}

export function contrastRatio(one: string, other: string) {
  const [dark = 0, light = 0] = [relativeLuminance(one), relativeLuminance(other)].sort((a, b) => a - b);
  return (light + 0.05) / (dark + 0.05);
}

/** Returns white or ink, whichever is easier to read on a colour, or null if neither is readable. */
export function readableTextOn(background: string) {
  const [onWhite, onInk] = [contrastRatio(background, WHITE), contrastRatio(background, INK)];
  const [text, contrast] = onWhite >= onInk ? [WHITE, onWhite] : [INK, onInk];
  return contrast >= AA_SMALL_TEXT ? text : null;
}

/** An organisation's colours, with text colours that are readable on them. */
export interface CardPalette {
  band: string;
  onBand: string;
  /** The organisation's main colour, for accents. */
  mainColour: string;
  /** The colour of the organisation's initials on a white tile. */
  tileText: string;
  /** True if the band is light: a white tile beside it then needs a border. */
  tileBorder: boolean;
}

/** An organisation's colours as the server sends them: they may be missing or invalid. */
export interface OrgColours {
  primary?: string | null;
  secondary?: string | null;
}

export function cardPaletteOf(brand: OrgColours | null | undefined): CardPalette {
  const [primary, secondary] = [brand?.primary, brand?.secondary].map(normaliseHex);
  const mainColour = primary ?? secondary ?? QUILLMERE_BRAND.primary;
  let band = secondary ?? primary ?? QUILLMERE_BRAND.secondary;
  let onBand = readableTextOn(band);
  if (!onBand) {
    // Neither white nor ink is readable on a medium colour, so it is darkened until white is.
    const darker = Array.from({length: 10}, (_, step) => mixHex(band, INK, (step + 1) / 10));
    band = darker.find(candidate => contrastRatio(candidate, WHITE) >= AA_SMALL_TEXT) ?? INK;
    onBand = WHITE;
  }
  const tileText = contrastRatio(band, WHITE) >= AA_SMALL_TEXT ? band : INK;
  return {band, onBand, mainColour, tileText, tileBorder: onBand === INK};
}

export interface MarkColours {
  background: string;
  color: string;
  border: boolean;
}

/** Returns the colours of an organisation's initials: on its main colour or, if that isn't readable, on white. */
export function orgMarkColoursOf(
  brand: OrgColours | null | undefined,
  variant: 'brand' | 'tile' = 'brand',
): MarkColours {
  const {mainColour, tileText, tileBorder} = cardPaletteOf(brand);
  const onMainColour = variant === 'brand' ? readableTextOn(mainColour) : null;
  return onMainColour
    ? {background: mainColour, color: onMainColour, border: false}
    : {background: WHITE, color: tileText, border: tileBorder};
}

/** Returns the URL of a logo. A path such as "/logo.svg" belongs to the API server. */
export function resolveLogoUri(address: unknown, apiBase: string): string | null {
  const trimmed = typeof address === 'string' ? address.trim() : '';
  if (/\s/.test(trimmed)) return null;
  if (/^https?:\/\//i.test(trimmed)) return trimmed;
  return /^\/(?!\/)/.test(trimmed) ? apiBase.replace(/\/+$/, '') + trimmed : null;
}
