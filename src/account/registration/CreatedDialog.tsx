import {Modal, StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {ActionButton, color, Icon, radius, space, Txt} from '../../ui';
import '../texts/registration';
import '../texts/signIn';

interface CreatedDialogProps {
  visible: boolean;
  onSignIn: () => void;
}

export function CreatedDialog({visible, onSignIn}: CreatedDialogProps) {
  const {t} = useT();
  return (
    <Modal
      transparent
      visible={visible}
      animationType="fade"
      accessibilityLabel={t('auth.reg.createdTitle')}
      onRequestClose={onSignIn}
    >
      <View style={styles.scrim}>
        <View style={styles.dialog}>
          <View style={styles.disc}>
            <Icon name="check" size={36} strokeWidth={3} color={color.mint} />
          </View>
          <Txt accessibilityRole="header" variant="h1" align="center">
            {t('auth.reg.createdTitle')}
          </Txt>
          <Txt variant="bodyL" align="center">
            {t('auth.reg.createdBody')}
          </Txt>
          <ActionButton
            variant="green"
            icon="forward"
            title={t('auth.signIn')}
            onPress={onSignIn}
            style={styles.wide}
          />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  scrim: {flex: 1, justifyContent: 'center', padding: space.xl, backgroundColor: 'rgba(16,24,32,0.72)'},
  dialog: {
    alignSelf: 'center',
    alignItems: 'center',
    maxWidth: 420,
    gap: space.l,
    padding: space.xxl,
    borderRadius: radius.action,
    backgroundColor: color.white,
  },
  disc: {
    width: 72,
    height: 72,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: color.ink,
  },
  wide: {alignSelf: 'stretch'},
});
