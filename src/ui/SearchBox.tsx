import {useState} from 'react';
import {StyleSheet, TextInput, View} from 'react-native';
import {Icon} from './Icon';
import {FIELD_LOOK} from './TextField';
import {color, space, type} from './theme';

interface SearchBoxProps {
  value: string;
  onChange: (text: string) => void;
  placeholder: string;
}

/** Shortens the list below it. */
export function SearchBox({value, onChange, placeholder}: SearchBoxProps) {
  const [isFocused, setIsFocused] = useState(false);
  return (
    <View style={[FIELD_LOOK.frame, styles.box, {borderColor: isFocused ? color.ink : color.accentGrey}]}>
      <Icon name="search" color={color.ink3} />
      <TextInput
        accessibilityLabel={placeholder}
        placeholder={placeholder}
        placeholderTextColor={color.ink3}
        value={value}
        onChangeText={onChange}
        autoCorrect={false}
        onFocus={() => setIsFocused(true)}
        onBlur={() => setIsFocused(false)}
        style={styles.input}
      />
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
