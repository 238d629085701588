import type {ReactNode, Ref} from 'react';
import {StyleSheet, View, type ViewStyle} from 'react-native';
import {space} from '../../ui';

/**
 * Holds a conversation by its end, as the browser does by itself for a column that runs upwards: it opens there,
 * earlier messages move nothing, and a new one moves the view only if the end was in view.
 */
export const MessageScroller = ({children, ref}: {children: ReactNode; ref?: Ref<View>}) => (
  <View ref={ref} testID="messages" style={styles.scroller}>
    <View style={styles.content}>{children}</View>
  </View>
);

/** The browser lays out and draws only the rows near the view, of thousands. */
export const ScrolledRow = ({children}: {children: ReactNode}) => <View style={styles.row}>{children}</View>;

/** Back to the newest message. */
export function scrollToEnd(scroller: View | null) {
  (scroller as unknown as Element | null)?.scrollTo({top: 0});
}

const styles = StyleSheet.create({
  scroller: {
    flex: 1,
    minHeight: 0,
    flexDirection: 'column-reverse',
    overflowY: 'auto',
  } as unknown as ViewStyle,
  content: {gap: space.s, paddingHorizontal: space.gutter, paddingTop: space.l, paddingBottom: space.l},
  row: {gap: space.s, contentVisibility: 'auto', containIntrinsicSize: 'auto 78px'} as ViewStyle,
});
