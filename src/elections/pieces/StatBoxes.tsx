import type {ReactNode} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {color, OWN_LINE_WHEN_ENLARGED, Spoken, space, type} from '../../ui';

/** Figures side by side. */
export const StatRow = ({children}: {children: ReactNode}) => <View style={styles.row}>{children}</View>;

interface StatBoxProps {
  label: string;
  value: string;
  /** For a white card instead of the green one. */
  onWhite?: boolean;
}

export function StatBox({label, value, onWhite = false}: StatBoxProps) {
  return (
    <Spoken
      label={`${label}: ${value}`}
      {...OWN_LINE_WHEN_ENLARGED}
      style={[styles.box, onWhite && styles.onWhite]}
    >
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        minimumFontScale={0.7}
        style={[type.chipText, {color: onWhite ? color.slate : color.onBrandMuted}]}
      >
        {label}
      </Text>
      <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} style={styles.value}>
        {value}
      </Text>
    </Spoken>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.s},
  // Each box is as wide as its words: in Swahili one label is twice as long as the next.
  box: {
    flexGrow: 1,
    flexShrink: 1,
    minWidth: 0,
    gap: 2,
    padding: 10,
    borderRadius: 16,
    backgroundColor: color.onBrandFill,
  },
  onWhite: {backgroundColor: color.fog},
  value: {...type.figureM, color: color.ink},
});
