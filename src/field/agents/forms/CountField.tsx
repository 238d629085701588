import {StyleSheet, TextInput, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, font, space, Txt} from '../../../ui';
import '../texts/frame';
import {digitsOnly} from './figures';

interface CountFieldProps {
  label: string;
  /** The name for screen readers, if the label itself already says "votes". */
  accessibilityLabel?: string;
  subtitle?: string;
  value: string;
  onChange: (text: string) => void;
  /** The number that was read from the photo. */
  numberInPhoto?: number | null;
}

/** A field for one number of a result form. */
export function CountField({
  label,
  accessibilityLabel,
  subtitle,
  value,
  onChange,
  numberInPhoto,
}: CountFieldProps) {
  const {t} = useT();
  const differs = typeof numberInPhoto === 'number' && value !== '' && value !== String(numberInPhoto);
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        {/* Never cut the name: two candidates may differ in their last name only. */}
        <Txt variant="rowTitle">{label}</Txt>
        {subtitle ? <Txt color={color.slate}>{subtitle}</Txt> : null}
        {differs && <Txt color={color.amberInk}>{t('agent.ui.readAs', {n: numberInPhoto})}</Txt>}
      </View>
      <TextInput
        value={value}
        onChangeText={text => onChange(digitsOnly(text))}
        accessibilityLabel={accessibilityLabel ?? t('agent.ui.votesA11y', {label})}
        keyboardType="number-pad"
        selectTextOnFocus
        style={[styles.box, value !== '' && {borderColor: color.ink}]}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: 6,
    borderBottomWidth: 1,
    borderBottomColor: color.divider,
  },
  texts: {flex: 1, minWidth: 0},
  box: {
    width: 128,
    height: 64,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: color.signal,
    backgroundColor: color.white,
    textAlign: 'center',
    fontFamily: font.extrabold,
    fontSize: 28,
    color: color.ink,
  },
});
