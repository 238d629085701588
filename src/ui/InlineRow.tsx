import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';

/** Centres components in a line of text, also those that align themselves to the top. */
export function InlineRow({children}: {children: ReactNode}) {
  return children ? <View style={styles.row}>{children}</View> : null;
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 10, maxWidth: '100%'},
});
