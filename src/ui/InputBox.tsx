import {type ReactNode, type Ref, useState} from 'react';
import {type StyleProp, StyleSheet, TextInput, type TextInputProps, View, type ViewStyle} from 'react-native';
import {KEEPS_KEYBOARD_OPEN} from '../platform/focus/keepKeyboardOpen';
import {color, space} from './theme';

export interface InputBoxProps extends TextInputProps {
  isWrong?: boolean;
  /** In the box, before and after the text. */
  before?: ReactNode;
  after?: ReactNode;
  boxStyle?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

/** The frame and the input of every field. Screens use `TextField`, `SearchBox` or `CodeInput`. */
export function InputBox({
  isWrong = false,
  before,
  after,
  boxStyle,
  onFocus,
  onBlur,
  style,
  ...input
}: InputBoxProps) {
  const [focused, setFocused] = useState(false);
  return (
    <View
      {...KEEPS_KEYBOARD_OPEN}
      style={[INPUT_FRAME, focused && styles.focused, isWrong && styles.wrong, boxStyle]}
    >
      {before}
      <TextInput
        placeholderTextColor={color.ink3}
        {...input}
        {...{'aria-invalid': isWrong}}
        onFocus={event => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={event => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[styles.input, style, NO_RING]}
      />
      {after}
    </View>
  );
}

export const INPUT_FRAME = {
  flexDirection: 'row',
  alignItems: 'center',
  minHeight: 58,
  borderRadius: 18,
  borderWidth: 1.5,
  borderColor: color.accentGrey,
  backgroundColor: color.fog,
} as const;

/** The frame shows the focus. A ring around the input alone would cut through the icon before it. */
const NO_RING = {outlineWidth: 0} as const;

const styles = StyleSheet.create({
  focused: {borderColor: color.ink, outlineWidth: 2, outlineStyle: 'solid', outlineColor: color.brandDeep},
  wrong: {borderWidth: 2, borderColor: color.neg},
  input: {
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderRadius: 16,
    color: color.ink,
  },
});
