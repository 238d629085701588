import {useState} from 'react';
import {Alert} from 'react-native';
import {isUnanswered, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useIdempotencyKey} from '../../core/requests/useIdempotencyKey';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {ActionButton, BottomSheet, ErrorLine, TextField} from '../../ui';
import '../texts/settings';

const MIN_LENGTH = 8;
const MAX_LENGTH = 128;

interface ChangePasswordSheetProps {
  visible: boolean;
  onClose: () => void;
}

export function ChangePasswordSheet({visible, onClose}: ChangePasswordSheetProps) {
  // Unmounted when it closes, so that the typed passwords are forgotten.
  return visible && <PasswordForm onClose={onClose} />;
}

function PasswordForm({onClose}: {onClose: () => void}) {
  const {t} = useT();
  const [currentPassword, setCurrentPassword] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const [confirmPassword, setConfirmPassword] = useState('');
  const {busy, failure, clearFailure, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();
  const isReady =
    currentPassword !== '' && newPassword.length >= MIN_LENGTH && confirmPassword === newPassword;

  const changePassword = () =>
    isReady &&
    send(async () => {
      await apiClient.changePassword({currentPassword, newPassword}, idempotencyKey);
      Alert.alert(t('profile.pw.changed'), t('profile.pw.changedBody'));
    }, onClose);
  const passwordProps = {
    secureTextEntry: true,
    autoCapitalize: 'none',
    max: MAX_LENGTH,
    // After a lost response, the password may have been changed already. That warning stays while the member types.
    onChange: () => isUnanswered(failure) || clearFailure(),
    onSubmitEditing: changePassword,
  } as const;

  return (
    <BottomSheet
      visible
      title={t('profile.changePassword')}
      onClose={onClose}
      // Stays open while the new password is being saved: otherwise, the member wouldn't know which one is valid.
      closedBy={busy ? 'nothing' : 'button'}
      footer={
        <ActionButton
          title={t('profile.changePassword')}
          variant="green"
          disabled={!isReady}
          loading={busy}
          onPress={changePassword}
        />
      }
    >
      <TextField
        {...passwordProps}
        label={t('profile.pw.current')}
        value={currentPassword}
        onChangeText={setCurrentPassword}
        autoComplete="current-password"
      />
      <TextField
        {...passwordProps}
        label={t('profile.pw.new')}
        value={newPassword}
        onChangeText={setNewPassword}
        autoComplete="new-password"
        hint={newPassword && newPassword.length < MIN_LENGTH ? t('profile.pw.min') : null}
      />
      <TextField
        {...passwordProps}
        label={t('profile.pw.confirm')}
        value={confirmPassword}
        onChangeText={setConfirmPassword}
        autoComplete="new-password"
        hint={confirmPassword && confirmPassword !== newPassword ? t('profile.pw.mismatch') : null}
      />
      {failure != null && <ErrorLine text={messageOf(failure, t('profile.pw.failed'))} />}
    </BottomSheet>
  );
}
