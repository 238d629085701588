import {color} from '../../ui';

export const WHITE = color.white;
export const INK = color.ink;
/** The smallest contrast at which small text can be read. */
export const AA_SMALL_TEXT = 4.5;

const QUILLMERE_BRAND = {primary: color.brand, secondary: color.orgBand};

/** A colour of an organisation as #RRGGBB, or null for what is none. */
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

/** How light a colour is to the eye, from 0 to 1, as WCAG 2 has it. */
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

/** White or ink, whichever reads better on a colour; null where neither can be read. */
export function readableTextOn(background: string) {
  const [onWhite, onInk] = [contrastRatio(background, WHITE), contrastRatio(background, INK)];
  const [text, contrast] = onWhite >= onInk ? [WHITE, onWhite] : [INK, onInk];
  return contrast >= AA_SMALL_TEXT ? text : null;
}

/** An organisation's colours, with texts that can be read on them. */
export interface CardPalette {
  band: string;
  onBand: string;
  /** Its main colour, for accents. */
  rule: string;
  /** Its initials on a white tile. */
  tileText: string;
  /** A white tile beside a light band needs a border. */
  tileBorder: boolean;
}

/** Its colours as the server tells them, which may be none. */
export interface ToldColours {
  primary?: string | null;
  secondary?: string | null;
}

export function cardPaletteOf(brand: ToldColours | null | undefined): CardPalette {
  const [primary, secondary] = [brand?.primary, brand?.secondary].map(normaliseHex);
  const rule = primary ?? secondary ?? QUILLMERE_BRAND.primary;
  let band = secondary ?? primary ?? QUILLMERE_BRAND.secondary;
  let onBand = readableTextOn(band);
  if (!onBand) {
    // On a colour between light and dark nothing can be read: it is darkened until white can.
    const darker = Array.from({length: 10}, (_, step) => mixHex(band, INK, (step + 1) / 10));
    band = darker.find(candidate => contrastRatio(candidate, WHITE) >= AA_SMALL_TEXT) ?? INK;
    onBand = WHITE;
  }
  const tileText = contrastRatio(band, WHITE) >= AA_SMALL_TEXT ? band : INK;
  return {band, onBand, rule, tileText, tileBorder: onBand === INK};
}

export interface MarkColours {
  background: string;
  color: string;
  border: boolean;
}

/** The colours of an organisation's initials: on its main colour, or on white where that can't be read. */
export function orgMarkColoursOf(
  brand: ToldColours | null | undefined,
  variant: 'brand' | 'tile' = 'brand',
): MarkColours {
  const {rule, tileText, tileBorder} = cardPaletteOf(brand);
  const onRule = variant === 'brand' ? readableTextOn(rule) : null;
  return onRule
    ? {background: rule, color: onRule, border: false}
    : {background: WHITE, color: tileText, border: tileBorder};
}

/** Where a logo stands: on the web, or on the organisation's own server. */
export function resolveLogoUri(address: unknown, apiBase: string): string | null {
  const given = typeof address === 'string' ? address.trim() : '';
  if (/\s/.test(given)) return null;
  if (/^https?:\/\//i.test(given)) return given;
  return /^\/(?!\/)/.test(given) ? apiBase.replace(/\/+$/, '') + given : null;
}
