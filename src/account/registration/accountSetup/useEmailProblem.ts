import {useT} from '../../../i18n';
import {isEmail} from '../../rules/emailAddress';
import '../../texts/accountSetup';
import {useWasLeft} from './useWasLeft';

/** Says what is wrong with an e-mail address, but not while it is being typed for the first time. */
export function useEmailProblem(email: string) {
  const {t} = useT();
  const {wasLeft, onBlur} = useWasLeft(email);
  const address = email.trim();
  return {
    problem: wasLeft && address && !isEmail(address) ? t('auth.reg.emailLike') : null,
    onBlur,
  };
}
