import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {color, space, spokenAs, type} from '../../ui';

/** Figures side by side on a white card. */
export const FigureRow = ({children}: {children: ReactNode}) => <View style={styles.row}>{children}</View>;

export const FigureTile = ({label, value}: {label: string; value: string}) => (
  <View {...spokenAs(`${label}: ${value}`)} style={styles.tile}>
    <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} style={styles.label}>
      {label}
    </Text>
    <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} style={styles.value}>
      {value}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.s},
  tile: {flex: 1, minWidth: 0, padding: 10, gap: 2, borderRadius: 14, backgroundColor: color.fog},
  label: {...type.chipText, color: color.slate},
  value: {...type.figureM, color: color.ink},
});
