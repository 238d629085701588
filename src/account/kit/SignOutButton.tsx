import {useT} from '../../i18n';
import {ActionButton} from '../../ui';

/** Doesn't ask the member whether she is sure: `onPress` must. */
export function SignOutButton({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <ActionButton variant="danger" leadingIcon="sign-out" title={t('common.signOut')} onPress={onPress} />
  );
}
