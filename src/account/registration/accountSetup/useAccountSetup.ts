import {useState} from 'react';
import {toE164} from '../../../core/phoneNumber';
import {useChosenPin} from '../../kit/useChosenPin';
import {type AccountDraft, type AccountPage, accountPageReady, accountPages} from '../../rules/accountDraft';
import {usePhoneCode} from './usePhoneCode';

interface AccountSetupOptions {
  /** Whether the server wants every number confirmed. */
  phoneRequired: boolean;
  /** Read from the card: no PIN may be made of it. */
  dateOfBirth: string;
}

/** How the new member will sign in, over the few pages on which she says so. */
export function useAccountSetup({phoneRequired, dateOfBirth}: AccountSetupOptions) {
  const [useEmail, setUseEmail] = useState(false);
  const [pageIndex, setPageIndex] = useState(0);
  const [typed, setTyped] = useState({pinAgain: '', email: '', password: '', confirmPassword: ''});
  const phoneCode = usePhoneCode();
  const chosenPin = useChosenPin({dateOfBirth, phone: toE164(phoneCode.phone)});

  const pages = accountPages(useEmail);
  const page: AccountPage = pages[pageIndex] ?? pages.at(-1)!;
  /** Who signs in with the phone must have shown that it's hers. */
  const needsCode = phoneRequired || !useEmail;
  const draft: AccountDraft = {
    ...typed,
    pin: chosenPin.pin,
    phone: phoneCode.phone,
    phoneConfirmed: !needsCode || phoneCode.token !== '',
    phoneToken: phoneCode.token,
    dateOfBirth: dateOfBirth || null,
  };

  return {
    useEmail,
    page,
    draft,
    phoneCode,
    chosenPin,
    needsCode,
    isReady: accountPageReady(page, draft, useEmail) && (page !== 'pin' || chosenPin.isGood),
    isFirst: pageIndex === 0,
    isLast: page === pages.at(-1),
    type: (changes: Partial<typeof typed>) => setTyped(current => ({...current, ...changes})),
    /** Nothing typed is lost by it. */
    switchMethod: () => {
      setUseEmail(!useEmail);
      setPageIndex(0);
    },
    next: () => setPageIndex(pageIndex + 1),
    back: () => {
      setPageIndex(pageIndex - 1);
      // Who types it once more would else type on behind it, out of step for good.
      setTyped({...typed, pinAgain: ''});
    },
    goToLast: () => setPageIndex(pages.length - 1),
  };
}

export type AccountSetup = ReturnType<typeof useAccountSetup>;
