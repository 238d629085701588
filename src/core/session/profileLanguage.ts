import {langOf, useLangStore} from '../../i18n/language';
import type {Lang} from '../../i18n/lookup';
import {apiClient} from '../api/apiClient';
import {sessionNumber, useAuthStore} from './session';
import {signedInMember} from './signedInMember';

/** The member's choice on this phone: every screen changes at once, the profile as soon as it can. */
export async function chooseLanguage(lang: Lang): Promise<void> {
  useLangStore.getState().setLang(lang, {by: signedInMember()});
  await pushPendingLanguage();
}

let saving = Promise.resolve(true);

/** Gives true when nothing is left to save in the profile. */
export function pushPendingLanguage(): Promise<boolean> {
  // One after the other: an older choice that arrived last would take the newer one's place.
  saving = saving.then(savePending);
  return saving;
}

async function savePending(): Promise<boolean> {
  const {lang, pending, chosenBy} = useLangStore.getState();
  const session = sessionNumber();
  if (!pending) return true;
  if (chosenBy && chosenBy !== signedInMember()) return false;
  if (!useAuthStore.getState().accessToken) return false;
  try {
    await apiClient.updateProfile({preferredLanguage: lang});
  } catch {
    return false;
  }
  if (session !== sessionNumber()) return false;
  // The next start, perhaps without a connection, goes by the profile as it is kept on the phone.
  useAuthStore.getState().changeProfile({preferredLanguage: lang});
  // A choice made meanwhile has its own save to wait for.
  if (useLangStore.getState().lang === lang) useLangStore.getState().markSynced();
  return true;
}

/** A choice made on this phone wins over the profile until it has been saved there. */
export function adoptProfileLanguage(profileLanguage: unknown): void {
  const {lang, pending, chosenBy, setLang} = useLangStore.getState();
  // What another member chose while she was signed in is hers, not this one's.
  const isOwnChoice = pending && (!chosenBy || chosenBy === signedInMember());
  if (isOwnChoice) {
    void pushPendingLanguage();
  } else if (profileLanguage != null && langOf(profileLanguage) !== lang) {
    setLang(langOf(profileLanguage), {fromProfile: true});
  }
}
