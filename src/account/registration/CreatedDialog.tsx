import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {ActionButton, BottomSheet, color, Icon, radius, Txt} from '../../ui';
import '../texts/registration';
import '../texts/signIn';

interface CreatedDialogProps {
  visible: boolean;
  onSignIn: () => void;
}

/** Shown once the account is created. Closing it also leads to signing in: nothing else is left to do. */
export function CreatedDialog({visible, onSignIn}: CreatedDialogProps) {
  const {t} = useT();
  return (
    <BottomSheet
      visible={visible}
      title={t('auth.reg.createdTitle')}
      onClose={onSignIn}
      closedBy="button"
      footer={<ActionButton variant="green" icon="forward" title={t('auth.signIn')} onPress={onSignIn} />}
    >
      {/* The tick is below the title: beside it, the title's words would break on narrow phones. */}
      <View style={styles.disc}>
        <Icon name="check" size={28} strokeWidth={3} color={color.mint} />
      </View>
      <Txt variant="bodyL">{t('auth.reg.createdBody')}</Txt>
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  disc: {
    width: 56,
    height: 56,
    alignSelf: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: radius.full,
    backgroundColor: color.ink,
  },
});
