import {useT} from '../../i18n';
import {ActionButton} from '../../ui';

/** Whoever uses it asks the member before signing her out. */
export function SignOutButton({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <ActionButton variant="danger" leadingIcon="sign-out" title={t('common.signOut')} onPress={onPress} />
  );
}
