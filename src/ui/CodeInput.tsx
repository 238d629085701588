import {StyleSheet} from 'react-native';
import {useT} from '../i18n';
import {InputBox} from './InputBox';
import {font} from './theme';

const CODE_LENGTH = 6;
export const isCodeComplete = (code: string) => code.length === CODE_LENGTH;

/**
 * Returns the code in a field's new text. If the member typed some digits and then pasted the whole code, only the
 * pasted one counts.
 */
export function codeIn(text: string, typedBefore: string) {
  const digits = text.replace(/\D/g, '');
  const isPasted = digits.length >= typedBefore.length + CODE_LENGTH && text.startsWith(typedBefore);
  const isInFront = digits.endsWith(typedBefore) && !digits.startsWith(typedBefore + typedBefore);
  const start = isPasted && !isInFront ? typedBefore.length : 0;
  return digits.slice(start, start + CODE_LENGTH);
}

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
      onChangeText={text => onChange(codeIn(text, value))}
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
