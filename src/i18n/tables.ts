import type {TextTable} from './lookup';

export const EN: Record<string, string> = {};
export const SW: Record<string, string> = {};

/** The Swahili table of an English one: the same keys, so that a missing or misspelt one doesn't compile. */
export type TranslationOf<English extends TextTable> = {readonly [Key in keyof English]: string};

/**
 * Adds a feature's texts to the lookup. Each table is imported by the screens that show it, and loads with them. All
 * tables together are as large as the app's code, and would delay its start.
 */
export function addTexts<English extends TextTable>(en: English, sw: TranslationOf<English>) {
  Object.assign(EN, en);
  Object.assign(SW, sw);
}
