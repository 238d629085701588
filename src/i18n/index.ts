import {useMemo} from 'react';
import './common';
import './nav';
import type {PluralKey, TextKey} from './keys';
import {currentLang, dateLocaleOf, useLangStore} from './language';
import {type Lang, pluralTextFor, type TextValues, textFor} from './lookup';
import {EN, SW} from './tables';

export type {PluralKey, TextKey} from './keys';
export {currentLang, dateLocaleOf, isLang, langOf, useLangStore} from './language';
export {type Lang, pluralTextFor, type TextValues, textFor} from './lookup';
export {addTexts, EN, SW, type TranslationOf} from './tables';

const lookupsFor = (lang: Lang) => ({
  lang,
  t: (key: TextKey, values?: TextValues) => textFor(lang, key, EN, SW, values),
  tPlural: (key: PluralKey, count: number, values?: TextValues) =>
    pluralTextFor(lang, key, count, EN, SW, values),
  dateLocale: dateLocaleOf(lang),
});

export type Translate = ReturnType<typeof lookupsFor>['t'];

/** Returns the text lookups for a screen, which re-renders when the language changes. */
export function useT() {
  const lang = useLangStore(state => state.lang);
  return useMemo(() => lookupsFor(lang), [lang]);
}

/** For code outside components: uses the language at the moment of the call. */
export const tr = (key: TextKey, values?: TextValues) => textFor(currentLang(), key, EN, SW, values);
export const trPlural = (key: PluralKey, count: number, values?: TextValues) =>
  pluralTextFor(currentLang(), key, count, EN, SW, values);
