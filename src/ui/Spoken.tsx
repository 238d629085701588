import {StyleSheet, View, type ViewProps} from 'react-native';

interface SpokenProps extends ViewProps {
  /** Without it, screen readers read the children one by one. */
  label: string | undefined;
}

/**
 * Makes screen readers read the label in place of the children. `kit.css` inserts the label: as text of the page it
 * would also be found by searches and copied.
 */
export function Spoken({label, children, ...view}: SpokenProps) {
  if (!label) return <View {...view}>{children}</View>;
  const words = {dataSet: {spoken: label}} as object;
  return (
    <View {...view}>
      <View {...words} style={styles.words} />
      <View aria-hidden style={styles.drawn}>
        {children}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  // As large as the whole component, so that the frame that screen readers draw surrounds it.
  words: {position: 'absolute', inset: 0, zIndex: -1, overflow: 'hidden', opacity: 0},
  drawn: {display: 'contents'},
});
