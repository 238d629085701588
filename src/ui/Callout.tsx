import {Children, type ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {color, font, type} from './theme';

interface CalloutProps {
  children: ReactNode;
  /** Mint informs, signal warns, line sets a quiet remark apart. */
  tone?: 'mint' | 'signal' | 'line';
  style?: StyleProp<ViewStyle>;
}

/** A note set apart by a coloured bar on its left. */
export function Callout({children, tone = 'mint', style}: CalloutProps) {
  const isText = Children.toArray(children).every(child => typeof child !== 'object');
  return (
    <View style={[tone === 'line' ? styles.ruled : [styles.filled, tones[tone]], style]}>
      {isText ? <Text style={tone === 'line' ? styles.remark : styles.message}>{children}</Text> : children}
    </View>
  );
}

const tones = {
  mint: {backgroundColor: color.mintSoft, borderLeftColor: color.brand},
  signal: {backgroundColor: color.signalSoft, borderLeftColor: color.signal},
};

const styles = StyleSheet.create({
  filled: {
    borderLeftWidth: 4,
    borderTopRightRadius: 10,
    borderBottomRightRadius: 10,
    paddingVertical: 10,
    paddingHorizontal: 12,
  },
  ruled: {borderLeftWidth: 3, borderLeftColor: color.ink, paddingVertical: 2, paddingLeft: 12},
  message: {...type.bodyS, fontFamily: font.semibold, color: color.ink},
  remark: {...type.small, color: color.greyInk},
});
