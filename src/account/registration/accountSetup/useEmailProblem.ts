import {useState} from 'react';
import {useT} from '../../../i18n';
import {isEmail} from '../../rules/emailAddress';
import '../../texts/accountSetup';

/** Says what is wrong with an e-mail address, but not while it is being typed for the first time. */
export function useEmailProblem(email: string) {
  const {t} = useT();
  // An address that is already here when the page opens was typed on an earlier visit.
  const [wasLeft, setWasLeft] = useState(email !== '');
  const address = email.trim();
  return {
    problem: wasLeft && address && !isEmail(address) ? t('auth.reg.emailLike') : null,
    onBlur: () => setWasLeft(true),
  };
}
