import {useT} from '../../i18n';
import {ActionButton} from '../../ui';

/** `onPress` must ask the member whether she is sure: this button doesn't. */
export function SignOutButton({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <ActionButton variant="danger" leadingIcon="sign-out" title={t('common.signOut')} onPress={onPress} />
  );
}
