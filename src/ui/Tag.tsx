import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, type TextStyle, View, type ViewStyle} from 'react-native';
import {ONE_LINE_WHEN_ENLARGED} from './enlarged';
import {Spoken} from './Spoken';
import {radius} from './theme';

interface TagProps {
  label: string;
  /** Dots and icons before the label. */
  children?: ReactNode;
  /** What screen readers say in place of the label. */
  accessibilityLabel?: string;
  style?: StyleProp<ViewStyle>;
  textStyle?: StyleProp<TextStyle>;
}

/** The base of `Pill`, `Chip` and `LiveChip`. */
export function Tag({label, children, accessibilityLabel, style, textStyle}: TagProps) {
  return (
    <Spoken label={accessibilityLabel} {...ONE_LINE_WHEN_ENLARGED} style={[styles.tag, style]}>
      {children}
      <Text numberOfLines={2} style={[styles.label, textStyle]}>
        {label}
      </Text>
    </Spoken>
  );
}

export function Dot({size, color}: {size: number; color: string}) {
  return <View style={{width: size, height: size, borderRadius: size / 2, backgroundColor: color}} />;
}

const styles = StyleSheet.create({
  tag: {
    flexDirection: 'row',
    alignItems: 'center',
    alignSelf: 'flex-start',
    maxWidth: '100%',
    borderRadius: radius.pill,
  },
  label: {flexShrink: 1},
});
