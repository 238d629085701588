import {Pressable, StyleSheet} from 'react-native';
import {color, Icon, radius, space, Txt} from '../../ui';

interface PickRowProps {
  label: string;
  chosen: boolean;
  onPress: () => void;
}

/** One choice in a sheet's list. */
export function PickRow({label, chosen, onPress}: PickRowProps) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      aria-pressed={chosen}
      onPress={onPress}
      style={({pressed}) => [styles.row, chosen && styles.chosen, pressed && styles.pressed]}
    >
      <Txt variant="strong" style={styles.label}>
        {label}
      </Txt>
      {chosen && <Icon name="check" strokeWidth={3} color={color.brandDeep} />}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 60,
    paddingHorizontal: space.l,
    borderWidth: 2,
    borderRadius: radius.tileL,
    borderColor: color.fog,
    backgroundColor: color.fog,
  },
  chosen: {borderColor: color.brand, backgroundColor: color.mintSoft},
  pressed: {opacity: 0.7},
  label: {flex: 1, minWidth: 0},
});
