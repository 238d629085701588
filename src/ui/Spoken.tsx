import {StyleSheet, View, type ViewProps} from 'react-native';

interface SpokenProps extends ViewProps {
  /** Left out, screen readers read the contents as they stand. */
  label: string | undefined;
}

/**
 * One plain element for screen readers, which say the label in place of what is drawn inside. `kit.css` writes it
 * there: as text of the page it would also be found and copied.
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
  // As large as the whole, for the frame that screen readers draw.
  words: {position: 'absolute', inset: 0, zIndex: -1, overflow: 'hidden', opacity: 0},
  drawn: {display: 'contents'},
});
