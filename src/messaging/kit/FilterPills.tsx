import type {ComponentProps} from 'react';
import {ScrollView, StyleSheet} from 'react-native';
import {ChoicePills, space} from '../../ui';

/** Filters the list below. The pills stay on one line, which scrolls if they don't fit. */
export const FilterPills = <Key extends string>(pills: ComponentProps<typeof ChoicePills<Key>>) => (
  <ScrollView
    horizontal
    showsHorizontalScrollIndicator={false}
    style={styles.bleeding}
    contentContainerStyle={styles.content}
  >
    <ChoicePills compact {...pills} style={styles.line} />
  </ScrollView>
);

const styles = StyleSheet.create({
  bleeding: {flexGrow: 0, marginHorizontal: -space.gutter},
  content: {paddingHorizontal: space.gutter},
  line: {flexWrap: 'nowrap'},
});
