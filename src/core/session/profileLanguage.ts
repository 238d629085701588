import {langOf, useLangStore} from '../../i18n/language';
import type {Lang} from '../../i18n/lookup';
import {apiClient} from '../api/apiClient';
import {sessionNumber, useAuthStore} from './session';
import {signedInMemberId} from './signedInMemberId';

/** Changes the language: on this phone at once, in the member's profile as soon as possible. */
export async function chooseLanguage(lang: Lang): Promise<void> {
  useLangStore.getState().setLang(lang, {by: signedInMemberId()});
  await saveChosenLanguage();
}

let saving = Promise.resolve(true);

/** Saves the chosen language in the profile. Resolves to true when nothing is left to save. */
export function saveChosenLanguage(): Promise<boolean> {
  // In sequence: if an older choice arrived last, it would replace the newer one.
  saving = saving.then(sendChosenLanguage);
  return saving;
}

async function sendChosenLanguage(): Promise<boolean> {
  const {lang, pending, chosenBy} = useLangStore.getState();
  const session = sessionNumber();
  if (!pending) return true;
  if (chosenBy && chosenBy !== signedInMemberId()) return false;
  if (!useAuthStore.getState().accessToken) return false;
  try {
    await apiClient.updateProfile({preferredLanguage: lang});
  } catch {
    return false;
  }
  if (session !== sessionNumber()) return false;
  // The next start, perhaps offline, takes the language from the profile that is stored on the phone.
  useAuthStore.getState().changeProfile({preferredLanguage: lang});
  // A choice made meanwhile has yet to be saved.
  if (useLangStore.getState().lang === lang) useLangStore.getState().markSynced();
  return true;
}

/** Switches to the profile's language, unless a choice made on this phone has yet to be saved there. */
export function adoptProfileLanguage(profileLanguage: unknown): void {
  const {lang, pending, chosenBy, setLang} = useLangStore.getState();
  // A choice that another member made while she was signed in must not reach this member's profile.
  const isOwnChoice = pending && (!chosenBy || chosenBy === signedInMemberId());
  if (isOwnChoice) {
    void saveChosenLanguage();
  } else if (profileLanguage != null && langOf(profileLanguage) !== lang) {
    setLang(langOf(profileLanguage), {fromProfile: true});
  }
}
