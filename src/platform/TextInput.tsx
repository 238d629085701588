import type {KeyboardEvent} from 'react';
import type {TextInputProps} from 'react-native';
import {TextInput as WebTextInput} from 'react-native-web';
import {plainDigits} from './plainDigits';

const DIGIT_KEYS = ['number-pad', 'numeric', 'phone-pad'];
const ENTER_CODE = 13;

/**
 * Android's keyboards keep a word underlined until a space follows. Without this prop, react-native-web would ignore
 * "Search", "Next" and "Go" until then, like the Enter that only chooses a word on a Japanese keyboard. The latter has
 * another key code.
 */
const SUBMITS_UNDERLINED_WORD = {
  onKeyDownCapture: ({nativeEvent}: KeyboardEvent) => {
    if (nativeEvent.keyCode === ENTER_CODE) Object.defineProperty(nativeEvent, 'isComposing', {value: false});
  },
};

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
      {...SUBMITS_UNDERLINED_WORD}
      {...input}
      onChangeText={text => onChangeText?.(isForDigits ? plainDigits(text) : text)}
      submitBehavior={submitBehavior ?? (input.multiline || hasTouchKeyboard ? undefined : 'submit')}
    />
  );
}
