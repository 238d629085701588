import {Pressable, StyleSheet, Text} from 'react-native';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {color, font, space} from '../../ui';

interface BigChoiceProps {
  label: string;
  selected: boolean;
  onPress: () => void;
}

/** A large answer button, for a canvasser who stands at a door. */
export function BigChoice({label, selected, onPress}: BigChoiceProps) {
  const choice = useMoveGuard();
  return (
    <Pressable
      ref={choice}
      accessibilityRole="button"
      aria-pressed={selected}
      onPress={onPress}
      style={({pressed}) => [styles.choice, selected && styles.selected, pressed && styles.pressed]}
    >
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  choice: {
    minHeight: 64,
    justifyContent: 'center',
    paddingVertical: space.m,
    paddingHorizontal: space.l,
    borderRadius: 22,
    borderWidth: 2,
    borderColor: color.line,
    backgroundColor: color.white,
  },
  selected: {backgroundColor: color.brand, borderColor: color.brand},
  pressed: {borderColor: color.ink},
  label: {fontFamily: font.extrabold, fontSize: 20, lineHeight: 26, color: color.ink},
});
