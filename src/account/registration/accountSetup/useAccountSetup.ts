import {useState} from 'react';
import {toE164} from '../../../core/phoneNumber';
import {useChosenPin} from '../../kit/useChosenPin';
import {type AccountDraft, type AccountPage, accountPageReady, accountPages} from '../../rules/accountDraft';
import {usePhoneCode} from './usePhoneCode';

interface AccountSetupOptions {
  /** Whether every phone number must be confirmed. */
  phoneRequired: boolean;
  /** Read from the card. The PIN must not be made of it. */
  dateOfBirth: string;
}

/** Keeps how the new member will sign in, and on which page of the account setup she is. */
export function useAccountSetup({phoneRequired, dateOfBirth}: AccountSetupOptions) {
  const [signsInByEmail, setSignsInByEmail] = useState(false);
  const [pageIndex, setPageIndex] = useState(0);
  const [typed, setTyped] = useState({pinAgain: '', email: '', password: '', confirmPassword: ''});
  const phoneCode = usePhoneCode();
  const chosenPin = useChosenPin({dateOfBirth, phone: toE164(phoneCode.phone)});

  const pages = accountPages(signsInByEmail);
  const page: AccountPage = pages[pageIndex] ?? pages.at(-1)!;
  /** A member who will sign in with her phone number must prove that it is hers. */
  const needsCode = phoneRequired || !signsInByEmail;
  const draft: AccountDraft = {
    ...typed,
    pin: chosenPin.pin,
    phone: phoneCode.phone,
    phoneConfirmed: !needsCode || phoneCode.token !== '',
    phoneToken: phoneCode.token,
    dateOfBirth: dateOfBirth || null,
  };

  return {
    signsInByEmail,
    page,
    draft,
    phoneCode,
    chosenPin,
    needsCode,
    isReady: accountPageReady(page, draft, signsInByEmail) && (page !== 'pin' || chosenPin.isGood),
    isFirst: pageIndex === 0,
    isLast: page === pages.at(-1),
    update: (changes: Partial<typeof typed>) => setTyped(current => ({...current, ...changes})),
    /** Switches between PIN and e-mail, and keeps what was typed. */
    switchMethod: () => {
      setSignsInByEmail(!signsInByEmail);
      setPageIndex(0);
    },
    next: () => setPageIndex(pageIndex + 1),
    back: () => {
      setPageIndex(pageIndex - 1);
      // Otherwise, the member would add numbers to the repeated PIN from before, and the two could never match.
      setTyped({...typed, pinAgain: ''});
    },
    goToLast: () => setPageIndex(pages.length - 1),
  };
}

export type AccountSetup = ReturnType<typeof useAccountSetup>;
