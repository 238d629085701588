import {type ReactNode, useId, useState} from 'react';
import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {useIsEnlarged} from './enlarged';
import {Icon} from './Icon';
import {INPUT_FRAME, InputBox, type InputBoxProps} from './InputBox';
import {color, em, font, space, type} from './theme';

/** The count of characters is shown once the text is longer than this fraction of `max`. */
const COUNTED_FROM = 0.8;

interface TextFieldProps extends Omit<InputBoxProps, 'style' | 'isWrong' | 'before' | 'after' | 'boxStyle'> {
  label: string;
  /** At the far end of the label's row. */
  labelRight?: ReactNode;
  error?: string | null;
  /** Shown while there is no error. */
  hint?: string | null;
  /** Monospaced, for numbers and codes. */
  mono?: boolean;
  /** For a password: hides what is typed, with a button that shows it. */
  secure?: boolean;
  /** In the box, after the text. On an enlarged page it is below the box, which has no room for both. */
  right?: ReactNode;
  /** The most characters that the field takes. Near this limit, the field shows how many there are. */
  max?: number;
  style?: StyleProp<ViewStyle>;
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
  max,
  multiline = false,
  style,
  accessibilityLabel = label,
  secureTextEntry,
  ...input
}: TextFieldProps) {
  const [hidden, setHidden] = useState(secure);
  const noteId = useId();
  const isEnlarged = useIsEnlarged();
  const count = input.value?.length ?? 0;
  return (
    <View style={style}>
      <View style={styles.labelRow}>
        <Text aria-hidden style={styles.label}>
          {label}
        </Text>
        {max !== undefined && count > COUNTED_FROM * max && (
          <Text style={[type.small, {color: count > max ? color.signalDeep : color.ink3}]}>
            {count}/{max}
          </Text>
        )}
        {labelRight && <View style={styles.labelRight}>{labelRight}</View>}
      </View>
      <InputBox
        maxLength={max}
        // Off even while a password is shown: an iPhone would change ' to ’.
        autoCorrect={!secure}
        {...input}
        {...{'aria-describedby': error || hint ? noteId : undefined}}
        multiline={multiline}
        accessibilityLabel={accessibilityLabel}
        secureTextEntry={secure ? hidden : secureTextEntry}
        isWrong={!!error}
        after={
          <>
            {secure && <ShowToggle hidden={hidden} onPress={() => setHidden(!hidden)} />}
            {!isEnlarged && right}
          </>
        }
        style={[mono ? styles.mono : styles.words, multiline && styles.tall]}
      />
      {isEnlarged && right && <View style={styles.below}>{right}</View>}
      <View nativeID={noteId}>
        {/* Rendered even without an error: screen readers read only what changes in a live region that is already
            there. */}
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
  // A link is taller than this row, so that a finger hits it. The negative margin keeps the row from growing.
  labelRight: {marginVertical: -14},
  words: {fontFamily: font.regular, fontSize: 17.5},
  mono: {fontFamily: font.monoSemibold, fontSize: 16.5, letterSpacing: em(16, 0.06)},
  tall: {minHeight: 150, textAlignVertical: 'top'},
  below: {alignItems: 'flex-start', marginTop: 7},
  toggle: {width: 48, height: 48, alignItems: 'center', justifyContent: 'center'},
  note: {flexDirection: 'row', gap: 7, marginTop: 7},
  error: {flex: 1, fontFamily: font.semibold, fontSize: 14.5, lineHeight: 19, color: color.signalDeep},
});

/** The look of a text field, for other controls in a form. */
export const FIELD_LOOK = {label: styles.label, frame: INPUT_FRAME};
