import {useState} from 'react';
import {useT} from '../../../i18n';
import {isEmail} from '../../rules/emailAddress';
import '../../texts/accountSetup';

/** Nobody is told that an address is wrong while she types it for the first time. */
export function useEmailProblem(email: string) {
  const {t} = useT();
  const [wasLeft, setWasLeft] = useState(false);
  const address = email.trim();
  return {
    problem: wasLeft && address && !isEmail(address) ? t('auth.reg.emailLike') : null,
    onBlur: () => setWasLeft(true),
  };
}
