import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {color, font, Icon, radius, space, Txt} from '../../ui';

interface InkNoteProps {
  children: ReactNode;
  /** "signal" is for warnings, which interrupt a screen reader. "mint" only informs. */
  tone?: 'signal' | 'mint';
  style?: StyleProp<ViewStyle>;
}

/** A note on the dark background of a camera screen. */
export function InkNote({children, tone = 'signal', style}: InkNoteProps) {
  const isAlert = tone === 'signal';
  return (
    <View
      accessibilityRole={isAlert ? 'alert' : undefined}
      style={[styles.note, {borderLeftColor: color[tone]}, style]}
    >
      <Icon name={isAlert ? 'alert' : 'info'} size={16} color={color[tone]} />
      <Txt variant="bodyS" color={color.white} style={styles.text}>
        {children}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    gap: space.s,
    padding: space.m,
    borderLeftWidth: 4,
    borderTopRightRadius: radius.s,
    borderBottomRightRadius: radius.s,
    backgroundColor: color.onInkFill,
  },
  text: {flex: 1, fontFamily: font.semibold},
});
