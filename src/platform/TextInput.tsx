import type {TextInputProps} from 'react-native';
import {TextInput as WebTextInput} from 'react-native-web';
import {plainDigits} from './plainDigits';

const DIGIT_KEYS = ['number-pad', 'numeric', 'phone-pad'];

/**
 * react-native-web's field, which keeps the focus after Enter: who goes by a keyboard would else begin at the page's top.
 * Where the keyboard is drawn on the screen, it goes away, so that what came of it can be seen.
 * A field whose keyboard has digits tells every kind of them as 0 to 9.
 */
export function TextInput({submitBehavior, onChangeText, ...input}: TextInputProps) {
  const isDrawn = matchMedia('(pointer: coarse)').matches;
  const isForDigits = DIGIT_KEYS.includes(input.keyboardType ?? '');
  return (
    <WebTextInput
      {...input}
      onChangeText={text => onChangeText?.(isForDigits ? plainDigits(text) : text)}
      submitBehavior={submitBehavior ?? (input.multiline || isDrawn ? undefined : 'submit')}
    />
  );
}
