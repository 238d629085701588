import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, font, Icon, Spoken, space, Txt} from '../../../ui';
import '../../texts/cardDetails';

interface LockedRowProps {
  label: string;
  value: string;
  mono?: boolean;
  /** True if a check digit on the card confirms the value. */
  checked?: boolean;
  last?: boolean;
}

/** A detail that only another photo of the card can change. */
export function LockedRow({label, value, mono = false, checked = false, last = false}: LockedRowProps) {
  const {t} = useT();
  const spoken =
    t('auth.reg.lockedA11y', {label, value: value || t('auth.reg.notRead')}) +
    (checked ? t('auth.reg.confirmedByDigit') : '');
  return (
    <Spoken label={spoken} style={[styles.row, !last && styles.ruled]}>
      <View style={styles.texts}>
        <Txt variant="small" color={color.ink3}>
          {label}
        </Txt>
        <Txt variant={mono ? 'code' : 'kvValue'} style={styles.value}>
          {value || '—'}
        </Txt>
        {checked && (
          <View style={styles.checked}>
            <Icon name="check" size={13} strokeWidth={3.2} color={color.brandDeep} />
            <Txt variant="tag" color={color.okInk}>
              {t('auth.reg.checkDigit')}
            </Txt>
          </View>
        )}
      </View>
      <Icon name="lock" size={18} color={color.ink3} />
    </Spoken>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: space.m},
  ruled: {borderBottomWidth: 1, borderBottomColor: color.divider},
  texts: {flex: 1, minWidth: 0, gap: 2},
  value: {fontSize: 15, fontFamily: font.semibold},
  checked: {flexDirection: 'row', alignItems: 'center', gap: space.xs},
});
