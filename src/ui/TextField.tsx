import {type ReactNode, type Ref, useId, useState} from 'react';
import {
  Pressable,
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import {useT} from '../i18n';
import {Icon} from './Icon';
import {color, em, font, space, type} from './theme';

interface TextFieldProps extends Omit<TextInputProps, 'style'> {
  label: string;
  /** At the far end of the label's row. */
  labelRight?: ReactNode;
  error?: string | null;
  /** Shown while there is no error. */
  hint?: string | null;
  /** For numbers and codes. */
  mono?: boolean;
  /** Hidden as it's typed, with a button that shows it. */
  secure?: boolean;
  /** In the box, after the text. */
  right?: ReactNode;
  style?: StyleProp<ViewStyle>;
  ref?: Ref<TextInput>;
}

/** A text input with its label above and its error or hint below: the field of all forms. */
export function TextField({
  label,
  labelRight,
  error,
  hint,
  mono = false,
  secure = false,
  right,
  style,
  accessibilityLabel = label,
  secureTextEntry,
  onFocus,
  onBlur,
  ...input
}: TextFieldProps) {
  const [focused, setFocused] = useState(false);
  const [hidden, setHidden] = useState(secure);
  const noteId = useId();
  const frame = error ? styles.wrong : {borderColor: focused ? color.ink : color.accentGrey};
  return (
    <View style={style}>
      <View style={styles.labelRow}>
        <Text aria-hidden style={styles.label}>
          {label}
        </Text>
        {labelRight && <View style={styles.labelRight}>{labelRight}</View>}
      </View>
      <View style={[styles.frame, frame]}>
        <TextInput
          placeholderTextColor={color.ink3}
          {...input}
          {...{'aria-invalid': !!error, 'aria-describedby': error || hint ? noteId : undefined}}
          accessibilityLabel={accessibilityLabel}
          secureTextEntry={secure ? hidden : secureTextEntry}
          onFocus={event => {
            setFocused(true);
            onFocus?.(event);
          }}
          onBlur={event => {
            setFocused(false);
            onBlur?.(event);
          }}
          style={[styles.input, mono ? styles.mono : styles.words]}
        />
        {secure && <ShowToggle hidden={hidden} onPress={() => setHidden(!hidden)} />}
        {right}
      </View>
      <View nativeID={noteId}>
        {/* Stands here before there is an error: screen readers announce only what changes. */}
        <View accessibilityLiveRegion="polite">
          {error ? (
            <View style={styles.note}>
              <Icon name="alert" size={18} color={color.neg} />
              <Text style={styles.error}>{error}</Text>
            </View>
          ) : null}
        </View>
        {!error && hint ? <Text style={[type.small, styles.note, {color: color.slate}]}>{hint}</Text> : null}
      </View>
    </View>
  );
}

function ShowToggle({hidden, onPress}: {hidden: boolean; onPress: () => void}) {
  const {t} = useT();
  return (
    <Pressable
      accessibilityRole="switch"
      accessibilityLabel={t(hidden ? 'auth.ui.showPassword' : 'auth.ui.hidePassword')}
      accessibilityState={{checked: !hidden}}
      onPress={onPress}
      style={styles.toggle}
    >
      <Icon name={hidden ? 'eye' : 'eye-off'} color={color.ink} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  labelRow: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.s,
    marginBottom: 7,
  },
  label: {flexShrink: 1, fontFamily: font.bold, fontSize: 16, lineHeight: 21, color: color.ink},
  // A link is higher than the row to the finger, not to the eye.
  labelRight: {marginVertical: -14},
  frame: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 58,
    borderRadius: 18,
    borderWidth: 1.5,
    backgroundColor: color.fog,
  },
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
  words: {fontFamily: font.regular, fontSize: 17.5},
  mono: {fontFamily: font.monoSemibold, fontSize: 16.5, letterSpacing: em(16, 0.06)},
  toggle: {width: 48, height: 48, alignItems: 'center', justifyContent: 'center'},
  note: {flexDirection: 'row', gap: 7, marginTop: 7},
  error: {flex: 1, fontFamily: font.semibold, fontSize: 14.5, lineHeight: 19, color: color.signalDeep},
});

/** For what stands among text fields and should look like one. */
export const FIELD_LOOK = {label: styles.label, frame: styles.frame};
