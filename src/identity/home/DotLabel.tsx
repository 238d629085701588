import {StyleSheet, Text, View} from 'react-native';
import {color} from '../../ui';
import {eyebrow12} from '../kit/styles';

/** Shows a dot and a line in capitals. A screen reader announces changes. */
export function DotLabel({label}: {label: string}) {
  return (
    <View
      accessible
      accessibilityLabel={label.toLowerCase()}
      accessibilityLiveRegion="polite"
      style={styles.row}
    >
      <View style={styles.dot} />
      <Text style={styles.label}>{label}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 8, flexShrink: 1},
  dot: {width: 8, height: 8, borderRadius: 4, backgroundColor: color.brand},
  label: {...eyebrow12, color: color.brandDeep, flexShrink: 1},
});
