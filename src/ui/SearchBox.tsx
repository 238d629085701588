import {useState} from 'react';
import {StyleSheet, TextInput, View} from 'react-native';
import {Icon} from './Icon';
import {IconButton} from './IconButton';
import {FIELD_LOOK} from './TextField';
import {color, space, type} from './theme';

interface SearchBoxProps {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
  /** With it, a button empties the box. */
  clearLabel?: string;
  autoFocus?: boolean;
  accessibilityLabel?: string;
  /** The keyboard's search key. */
  onSubmit?: () => void;
}

/** Shortens the list below it. */
export function SearchBox({
  value,
  onChange,
  placeholder,
  clearLabel,
  autoFocus,
  accessibilityLabel = placeholder,
  onSubmit,
}: SearchBoxProps) {
  const [isFocused, setIsFocused] = useState(false);
  return (
    <View style={[FIELD_LOOK.frame, styles.box, {borderColor: isFocused ? color.ink : color.accentGrey}]}>
      <Icon name="search" color={color.ink3} />
      <TextInput
        accessibilityLabel={accessibilityLabel}
        placeholder={placeholder}
        placeholderTextColor={color.ink3}
        value={value}
        onChangeText={onChange}
        onSubmitEditing={onSubmit}
        returnKeyType={onSubmit && 'search'}
        autoCorrect={false}
        autoFocus={autoFocus}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={styles.input}
      />
      {clearLabel && value !== '' && (
        <IconButton icon="x" onInk={false} accessibilityLabel={clearLabel} onPress={() => onChange('')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  box: {paddingLeft: space.l},
  input: {
    ...type.bodyL,
    flex: 1,
    minWidth: 0,
    alignSelf: 'stretch',
    paddingHorizontal: space.m,
    borderRadius: 16,
    color: color.ink,
  },
});
