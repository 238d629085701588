import {langOf, useLangStore} from '../../i18n/language';
import type {Lang} from '../../i18n/lookup';
import {apiClient} from '../api/apiClient';
import {useAuthStore} from './session';

/** The member's choice on this phone: every screen changes at once, the profile as soon as it can. */
export async function chooseLanguage(lang: Lang): Promise<void> {
  useLangStore.getState().setLang(lang);
  await pushPendingLanguage();
}

/** Gives true when nothing is left to save in the profile. */
export async function pushPendingLanguage(): Promise<boolean> {
  const {lang, pending} = useLangStore.getState();
  if (!pending) return true;
  if (!useAuthStore.getState().accessToken) return false;
  try {
    await apiClient.updateProfile({preferredLanguage: lang});
  } catch {
    return false;
  }
  // A choice made meanwhile has its own save to wait for.
  if (useLangStore.getState().lang === lang) useLangStore.getState().markSynced();
  return true;
}

/** A choice made on this phone wins over the profile until it has been saved there. */
export function adoptProfileLanguage(profileLanguage: unknown): void {
  const {lang, pending, setLang} = useLangStore.getState();
  if (pending) {
    void pushPendingLanguage();
  } else if (profileLanguage != null && langOf(profileLanguage) !== lang) {
    setLang(langOf(profileLanguage), {fromProfile: true});
  }
}
