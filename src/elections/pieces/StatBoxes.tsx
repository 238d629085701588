import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {color, space, spokenAs, type} from '../../ui';

/** Figures side by side on the green card. */
export const StatRow = ({children}: {children: ReactNode}) => <View style={styles.row}>{children}</View>;

export function StatBox({label, value}: {label: string; value: string}) {
  return (
    <View {...spokenAs(`${label}: ${value}`)} style={styles.box}>
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} style={styles.label}>
        {label}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} style={styles.value}>
        {value}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.s},
  box: {
    flex: 1,
    minWidth: 0,
    gap: 2,
    paddingVertical: 10,
    paddingHorizontal: 10,
    borderRadius: 16,
    backgroundColor: 'rgba(255,255,255,0.24)',
  },
  label: {...type.chipText, color: color.onBrandMuted},
  value: {...type.figureM, color: color.ink},
});
