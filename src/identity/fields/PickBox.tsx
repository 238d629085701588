import {Pressable, StyleSheet, Text, View} from 'react-native';
import {color, FIELD_LOOK, font, HIDDEN_WHEN_ENLARGED, Icon, space} from '../../ui';

interface PickBoxProps {
  label: string;
  value: string;
  placeholder: string;
  onPress: () => void;
  disabled?: boolean;
}

/** Looks like a text field in a form, but opens a sheet to pick from. */
export function PickBox({label, value, placeholder, onPress, disabled = false}: PickBoxProps) {
  const grey = disabled && {color: color.ink3};
  return (
    <View>
      <Text aria-hidden style={[FIELD_LOOK.label, styles.label, grey]}>
        {label}
      </Text>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={`${label}: ${value || placeholder}`}
        accessibilityState={{disabled}}
        disabled={disabled}
        onPress={onPress}
        style={({pressed}) => [
          FIELD_LOOK.frame,
          styles.box,
          disabled && styles.off,
          pressed && styles.pressed,
        ]}
      >
        <Text numberOfLines={1} style={[styles.text, value ? styles.value : styles.placeholder, grey]}>
          {value || placeholder}
        </Text>
        <View {...HIDDEN_WHEN_ENLARGED}>
          <Icon name="chevron-down" color={disabled ? color.ink3 : color.ink} />
        </View>
      </Pressable>
    </View>
  );
}

const styles = StyleSheet.create({
  label: {marginBottom: 7},
  box: {gap: space.s, paddingHorizontal: space.l, borderColor: color.accentGrey},
  off: {backgroundColor: color.fog2},
  pressed: {borderColor: color.ink},
  text: {flex: 1, minWidth: 0, fontSize: 17.5, lineHeight: 23},
  value: {fontFamily: font.bold, color: color.ink},
  placeholder: {fontFamily: font.regular, color: color.ink3},
});
