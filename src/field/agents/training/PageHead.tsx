import {useEffect, useRef} from 'react';
import {StyleSheet, View, type ViewStyle} from 'react-native';
import {comeIntoView} from '../../../platform/comeIntoView';
import {ProgressBar, space, Txt} from '../../../ui';

interface PageHeadProps {
  /** From 0 to 1. */
  progress: number;
  place: string;
  title: string;
}

/** Begins each lesson and question, and is seen first: what led here lay further down. */
export function PageHead({progress, place, title}: PageHeadProps) {
  const head = useRef<View>(null);
  // `place` names the page.
  useEffect(() => comeIntoView(head.current), [place]);
  return (
    <View ref={head} style={styles.head}>
      <ProgressBar value={progress} accessibilityLabel={place} />
      <Txt>{place}</Txt>
      <Txt variant="h1" accessibilityRole="header" accessibilityLiveRegion="polite">
        {title}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  head: {gap: space.sheetGap, scrollMargin: space.sheetTop} as ViewStyle,
});
