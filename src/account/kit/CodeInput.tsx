import {StyleSheet, TextInput} from 'react-native';
import {useT} from '../../i18n';
import {color, font} from '../../ui';
import '../texts/newPin';

const CODE_LENGTH = 6;
export const codeComplete = (code: string) => code.length === CODE_LENGTH;

interface CodeInputProps {
  value: string;
  onChange: (code: string) => void;
  isWrong: boolean;
  onSubmit: () => void;
}

/** For the six digits that come by SMS, typed or pasted with whatever stands between them. */
export function CodeInput({value, onChange, isWrong, onSubmit}: CodeInputProps) {
  const {t} = useT();
  return (
    <TextInput
      accessibilityLabel={t('auth.reg.sixDigitCode')}
      {...{'aria-invalid': isWrong}}
      value={value}
      onChangeText={text => onChange(text.replace(/\D/g, '').slice(0, CODE_LENGTH))}
      placeholder="000000"
      placeholderTextColor={color.ink3}
      keyboardType="number-pad"
      autoComplete="one-time-code"
      autoFocus
      onSubmitEditing={onSubmit}
      style={[styles.input, isWrong && styles.wrong]}
    />
  );
}

const styles = StyleSheet.create({
  input: {
    minHeight: 68,
    borderRadius: 18,
    borderWidth: 2,
    borderColor: color.accentGrey,
    backgroundColor: color.fog,
    fontFamily: font.monoSemibold,
    fontSize: 28,
    letterSpacing: 10,
    textAlign: 'center',
    color: color.ink,
  },
  wrong: {borderColor: color.neg},
});
