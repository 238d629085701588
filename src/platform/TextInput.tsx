import type {TextInputProps} from 'react-native';
import {TextInput as WebTextInput} from 'react-native-web';

/**
 * react-native-web's field, which keeps the focus after Enter: who goes by a keyboard would else begin at the page's top.
 * Where the keyboard is drawn on the screen, it goes away, so that what came of it can be seen.
 */
export function TextInput({submitBehavior, ...input}: TextInputProps) {
  const isDrawn = matchMedia('(pointer: coarse)').matches;
  return (
    <WebTextInput
      {...input}
      submitBehavior={submitBehavior ?? (input.multiline || isDrawn ? undefined : 'submit')}
    />
  );
}
