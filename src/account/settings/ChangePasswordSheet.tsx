import {useState} from 'react';
import {Alert, Modal, ScrollView, StyleSheet, Text, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useRequest} from '../../core/asking/useRequest';
import {useT} from '../../i18n';
import {ActionButton, color, Field, IconButton, radius, space, type} from '../../ui';
import {ErrorLine} from '../kit/ErrorLine';
import '../texts/settings';

const SHORTEST = 8;
const LONGEST = 128;

interface ChangePasswordSheetProps {
  visible: boolean;
  onClose: () => void;
}

export function ChangePasswordSheet({visible, onClose}: ChangePasswordSheetProps) {
  const {t} = useT();
  return (
    <Modal
      visible={visible}
      transparent
      animationType="slide"
      onRequestClose={onClose}
      accessibilityLabel={t('profile.changePassword')}
    >
      {/* Made anew each time, so that no password outlives its sheet. */}
      {visible && <PasswordForm onClose={onClose} />}
    </Modal>
  );
}

function PasswordForm({onClose}: {onClose: () => void}) {
  const {t} = useT();
  const {bottom} = useSafeAreaInsets();
  const [currentPassword, setCurrentPassword] = useState('');
  const [newPassword, setNewPassword] = useState('');
  const [again, setAgain] = useState('');
  const {busy, failure, send} = useRequest();
  const isReady = currentPassword !== '' && newPassword.length >= SHORTEST && again === newPassword;

  const change = () =>
    isReady &&
    send(async () => {
      await apiClient.changePassword({currentPassword, newPassword});
      Alert.alert(t('profile.pw.changed'), t('profile.pw.changedBody'));
    }, onClose);
  const password = {
    secureTextEntry: true,
    autoCapitalize: 'none',
    max: LONGEST,
    onSubmitEditing: change,
  } as const;

  return (
    <View style={styles.backdrop}>
      <ScrollView
        style={styles.sheet}
        contentContainerStyle={[styles.content, {paddingBottom: bottom + space.l}]}
        keyboardShouldPersistTaps="handled"
      >
        <View style={styles.top}>
          <Text accessibilityRole="header" style={[type.heroTitle, styles.title]}>
            {t('profile.changePassword')}
          </Text>
          <IconButton icon="x" accessibilityLabel={t('common.close')} onPress={onClose} />
        </View>
        <Field
          {...password}
          label={t('profile.pw.current')}
          value={currentPassword}
          onChangeText={setCurrentPassword}
          autoComplete="current-password"
        />
        <Field
          {...password}
          label={t('profile.pw.new')}
          value={newPassword}
          onChangeText={setNewPassword}
          autoComplete="new-password"
          hint={newPassword && newPassword.length < SHORTEST ? t('profile.pw.min') : null}
        />
        <Field
          {...password}
          label={t('profile.pw.confirm')}
          value={again}
          onChangeText={setAgain}
          autoComplete="new-password"
          hint={again && again !== newPassword ? t('profile.pw.mismatch') : null}
        />
        {failure != null && <ErrorLine text={messageOf(failure, t('profile.pw.failed'))} />}
        <ActionButton
          title={t('profile.changePassword')}
          variant="green"
          disabled={!isReady}
          loading={busy}
          onPress={change}
        />
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  backdrop: {flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(16,24,32,0.5)'},
  sheet: {
    flexGrow: 0,
    maxHeight: '92%',
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: color.fog,
  },
  content: {padding: space.gutter, gap: space.l},
  top: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  title: {flex: 1, color: color.ink},
});
