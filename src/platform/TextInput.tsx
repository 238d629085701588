import type {TextInputProps} from 'react-native';
import {TextInput as WebTextInput} from 'react-native-web';
import {plainDigits} from './plainDigits';

const DIGIT_KEYS = ['number-pad', 'numeric', 'phone-pad'];

/**
 * react-native-web's field. With a real keyboard it keeps the focus after Enter: otherwise the member would start again
 * at the top of the page. On a touch screen it loses the focus, so that the phone's keyboard closes and doesn't cover
 * the result. Fields for numbers turn Arabic and Persian digits into 0 to 9.
 */
export function TextInput({submitBehavior, onChangeText, ...input}: TextInputProps) {
  const hasTouchKeyboard = matchMedia('(pointer: coarse)').matches;
  const isForDigits = DIGIT_KEYS.includes(input.keyboardType ?? '');
  return (
    <WebTextInput
      {...input}
      onChangeText={text => onChangeText?.(isForDigits ? plainDigits(text) : text)}
      submitBehavior={submitBehavior ?? (input.multiline || hasTouchKeyboard ? undefined : 'submit')}
    />
  );
}
