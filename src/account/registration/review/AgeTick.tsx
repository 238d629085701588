import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, Icon, radius, space, Txt} from '../../../ui';
import '../../texts/registration';

interface AgeTickProps {
  checked: boolean;
  onChange: (checked: boolean) => void;
  held?: boolean;
}

export function AgeTick({checked, onChange, held = false}: AgeTickProps) {
  const {t} = useT();
  return (
    <Pressable
      accessibilityRole="checkbox"
      accessibilityLabel={t('auth.ageTick')}
      accessibilityState={{checked, disabled: held}}
      disabled={held}
      onPress={() => onChange(!checked)}
      hitSlop={6}
      style={[styles.row, checked && {borderColor: color.ink}]}
    >
      <View style={[styles.box, checked && styles.ticked]}>
        {checked && <Icon name="check" size={18} strokeWidth={3} color={color.ink} />}
      </View>
      <Txt variant="strong" style={styles.label}>
        {t('auth.ageTick')}
      </Txt>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 64,
    paddingHorizontal: space.l,
    borderWidth: 1.5,
    borderRadius: radius.tileL,
    borderColor: color.accentGrey,
    backgroundColor: color.white,
  },
  box: {
    width: 28,
    height: 28,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: 8,
    borderColor: color.accentGrey,
    backgroundColor: color.white,
  },
  ticked: {borderColor: color.brand, backgroundColor: color.brand},
  label: {flex: 1},
});
