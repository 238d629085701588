import {StyleSheet} from 'react-native';
import {useT} from '../i18n';
import {InputBox} from './InputBox';
import {font} from './theme';

const CODE_LENGTH = 6;
export const isCodeComplete = (code: string) => code.length === CODE_LENGTH;

interface CodeInputProps {
  value: string;
  onChange: (code: string) => void;
  isWrong?: boolean;
  onSubmit: () => void;
  disabled?: boolean;
  autoFocus?: boolean;
}

/** The field for the six digits of an SMS. It drops everything else, such as spaces in a pasted code. */
export function CodeInput({
  value,
  onChange,
  isWrong,
  onSubmit,
  disabled = false,
  autoFocus = true,
}: CodeInputProps) {
  const {t} = useT();
  return (
    <InputBox
      accessibilityLabel={t('auth.reg.sixDigitCode')}
      value={value}
      onChangeText={text => onChange(text.replace(/\D/g, '').slice(0, CODE_LENGTH))}
      placeholder="000000"
      keyboardType="number-pad"
      autoComplete="one-time-code"
      // A new code replaces a refused one.
      selectTextOnFocus={isWrong}
      autoFocus={autoFocus}
      editable={!disabled}
      isWrong={isWrong}
      onSubmitEditing={onSubmit}
      boxStyle={styles.box}
      style={styles.digits}
    />
  );
}

const styles = StyleSheet.create({
  box: {minHeight: 68, borderWidth: 2},
  digits: {
    paddingHorizontal: 0,
    fontFamily: font.monoSemibold,
    fontSize: 28,
    letterSpacing: 10,
    textAlign: 'center',
  },
});
