import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {color, type} from './theme';

interface LiveStatusProps {
  label: string;
  onInk?: boolean;
  dot?: string;
  color?: string;
  style?: StyleProp<ViewStyle>;
}

/** A dot and a short line in capitals, shown while something runs. */
export function LiveStatus({
  label,
  onInk = false,
  dot = color.brand,
  color: textColor = onInk ? color.mint : color.brandDeep,
  style,
}: LiveStatusProps) {
  return (
    <View accessible style={[styles.row, style]}>
      <View style={[styles.dot, {backgroundColor: dot}]} />
      <Text style={[type.eyebrow, styles.label, {color: textColor}]}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 8},
  dot: {width: 8, height: 8, borderRadius: 4},
  label: {flexShrink: 1},
});
