import {useState} from 'react';
import {type TextKey, type Translate, useT} from '../../../i18n';
import {TextField, useAnnounced} from '../../../ui';
import {EMAIL_INPUT} from '../../kit/inputs';
import {PinPad} from '../../kit/PinPad';
import type {AccountPage} from '../../rules/accountDraft';
import {pinComplete} from '../../rules/pinRules';
import '../../texts/accountSetup';
import '../../texts/newPin';
import '../../texts/registration';
import type {NewMember} from '../useNewMember';
import {EmailPasswordPage} from './EmailPasswordPage';
import {PhonePage} from './PhonePage';
import type {AccountSetup} from './useAccountSetup';
import {useEmailProblem} from './useEmailProblem';

const HEADERS: Record<AccountPage, {title: TextKey; body: TextKey}> = {
  phone: {title: 'pin.reg.phoneTitle', body: 'pin.reg.phoneBody'},
  pin: {title: 'pin.reg.pinTitle', body: 'pin.reg.pinBody'},
  pinAgain: {title: 'pin.reg.againTitle', body: 'pin.reg.againBody'},
  email: {title: 'pin.reg.addEmail', body: 'pin.reg.emailBody'},
  emailPassword: {title: 'pin.reg.withEmail', body: 'auth.reg.s5Body'},
};

export function accountView({account}: NewMember, t: Translate, onContinue: () => void) {
  const {page, signsInByEmail} = account;
  const {title, body} = HEADERS[page];
  return {
    title: t(title),
    body: t(page === 'phone' && signsInByEmail ? 'pin.reg.phoneBodyEmail' : body),
    content: <AccountStep account={account} onContinue={onContinue} />,
    continueText: t(continueText(account)),
    canContinue: account.isReady,
  };
}

/** Returns the main button's text for each page. */
function continueText({page, isLast, draft}: AccountSetup): TextKey {
  if (!isLast) return 'common.continue';
  return page === 'email' && !draft.email.trim() ? 'pin.reg.skipToReview' : 'auth.reg.ctaReview';
}

interface AccountStepProps {
  account: AccountSetup;
  /** Called by Enter on a hardware keyboard. */
  onContinue: () => void;
}

export function AccountStep({account, onContinue}: AccountStepProps) {
  const pages = {
    phone: PhonePage,
    pin: PinPage,
    pinAgain: PinAgainPage,
    email: EmailPage,
    emailPassword: EmailPasswordPage,
  };
  const {t} = useT();
  const Page = pages[account.page];
  // Some screen readers don't read a PIN pad that gets the focus while the pressed button disappears, so the title is
  // also announced.
  useAnnounced(Page === PinPage || Page === PinAgainPage ? t(HEADERS[account.page].title) : null);
  return <Page account={account} onContinue={onContinue} />;
}

function PinPage({account, onContinue}: AccountStepProps) {
  const {t} = useT();
  const {pin, choosePin, problem} = account.chosenPin;
  return (
    <PinPad
      value={pin}
      onChange={typed => {
        choosePin(typed);
        account.update({pinAgain: ''});
      }}
      hint={t('pin.hintSecret')}
      error={problem}
      accessibilityLabel={t('pin.reg.pinTitle')}
      onSubmit={onContinue}
    />
  );
}

function PinAgainPage({account, onContinue}: AccountStepProps) {
  const {t} = useT();
  const {pin, pinAgain} = account.draft;
  const [differs, setDiffers] = useState(false);
  const handleChange = (typed: string) => {
    const isDifferent = pinComplete(typed) && typed.length >= pin.length && typed !== pin;
    setDiffers(isDifferent);
    account.update({pinAgain: isDifferent ? '' : typed});
  };
  return (
    <PinPad
      value={pinAgain}
      onChange={handleChange}
      hint={t('pin.reg.againHint')}
      error={differs ? t('pin.reg.notSame') : null}
      accessibilityLabel={t('pin.reg.againTitle')}
      onSubmit={onContinue}
    />
  );
}

function EmailPage({account, onContinue}: AccountStepProps) {
  const {t} = useT();
  const {email} = account.draft;
  const {problem, onBlur} = useEmailProblem(email);
  return (
    <TextField
      {...EMAIL_INPUT}
      label={t('pin.reg.addEmail')}
      value={email}
      onChangeText={typed => account.update({email: typed})}
      onBlur={onBlur}
      error={problem}
      hint={t('pin.reg.emailHint')}
      onSubmitEditing={onContinue}
    />
  );
}
