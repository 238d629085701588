import {useState} from 'react';
import {
  type StyleProp,
  StyleSheet,
  Text,
  TextInput,
  type TextInputProps,
  View,
  type ViewStyle,
} from 'react-native';
import {color, font, space, type} from './theme';

/** How full the field is when it begins to tell. */
const COUNTED_FROM = 0.8;

interface FieldProps extends Omit<TextInputProps, 'style' | 'maxLength'> {
  label: string;
  hint?: string | null;
  /** The characters typed, shown once they come near `max`. */
  count?: number;
  max?: number;
  style?: StyleProp<ViewStyle>;
}

/** A labelled input for texts that a member writes to somebody. */
export function Field({
  label,
  hint,
  count,
  max,
  multiline = false,
  onFocus,
  onBlur,
  style,
  ...input
}: FieldProps) {
  const [focused, setFocused] = useState(false);
  const isCounted = count !== undefined && max !== undefined && count > COUNTED_FROM * max;
  return (
    <View style={[styles.field, style]}>
      <View style={styles.labelRow}>
        <Text aria-hidden style={styles.label}>
          {label}
        </Text>
        {isCounted && (
          <Text style={[type.small, {color: count > max ? color.neg : color.ink3}]}>
            {count}/{max}
          </Text>
        )}
      </View>
      <TextInput
        accessibilityLabel={label}
        placeholderTextColor={color.ink3}
        {...input}
        maxLength={max}
        multiline={multiline}
        onFocus={event => {
          setFocused(true);
          onFocus?.(event);
        }}
        onBlur={event => {
          setFocused(false);
          onBlur?.(event);
        }}
        style={[
          styles.input,
          multiline ? styles.tall : styles.low,
          {borderColor: focused ? color.ink : color.accentGrey},
        ]}
      />
      {hint ? <Text style={[type.small, {color: color.slate}]}>{hint}</Text> : null}
    </View>
  );
}

const styles = StyleSheet.create({
  field: {gap: 7},
  labelRow: {flexDirection: 'row', alignItems: 'baseline', gap: space.s},
  label: {flex: 1, fontFamily: font.bold, fontSize: 16, lineHeight: 21, color: color.ink},
  input: {
    ...type.bodyL,
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderRadius: 18,
    borderWidth: 1.5,
    backgroundColor: color.white,
    color: color.ink,
  },
  low: {minHeight: 58},
  tall: {minHeight: 150, textAlignVertical: 'top'},
});
