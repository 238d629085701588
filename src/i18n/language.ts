import {create} from 'zustand';
import {createJSONStorage, persist} from 'zustand/middleware';
import {AsyncStorage} from '../platform/AsyncStorage';
import {setPageLanguage} from '../platform/pageLanguage';
import type {Lang} from './lookup';

interface LanguageState {
  lang: Lang;
  /** True while a language chosen on this phone hasn't reached the member's profile. */
  pending: boolean;
  /** The member who chose the language, or null when nobody was signed in. */
  chosenBy: string | null;
  setLang: (lang: Lang, options?: {fromProfile?: boolean; by?: string | null}) => void;
  markSynced: () => void;
}

export const isLang = (value: unknown): value is Lang => value === 'en' || value === 'sw';

/** Reads the many ways in which profiles name a language. */
export function langOf(value: unknown): Lang {
  const word = String(value ?? '')
    .trim()
    .toLowerCase();
  return /^sw([-_]|$)/.test(word) || word === 'kiswahili' || word === 'swahili' ? 'sw' : 'en';
}

export const dateLocaleOf = (lang: string) => (lang === 'sw' ? 'sw-KE' : 'en-KE');

export const useLangStore = create<LanguageState>()(
  persist(
    set => ({
      lang: 'en',
      pending: false,
      chosenBy: null,
      setLang: (lang, {fromProfile = false, by = null} = {}) =>
        set({lang: isLang(lang) ? lang : 'en', pending: !fromProfile, chosenBy: by}),
      markSynced: () => set({pending: false}),
    }),
    {
      name: 'quillmere-lang',
      storage: createJSONStorage(() => AsyncStorage),
      partialize: ({lang, pending, chosenBy}) => ({lang, pending, chosenBy}),
      // If the member has chosen a language before the saved one was read, her choice is newer.
      merge: (saved, current) => {
        const {lang, pending, chosenBy} = (saved ?? {}) as Partial<LanguageState>;
        if (current.pending || !isLang(lang)) return current;
        return {...current, lang, pending: pending === true, chosenBy: chosenBy ?? null};
      },
    },
  ),
);

export const currentLang = () => useLangStore.getState().lang;

useLangStore.subscribe(({lang}) => setPageLanguage(lang));
