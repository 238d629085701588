import {Pressable, StyleSheet, View} from 'react-native';
import {color, font, OWN_LINE_WHEN_ENLARGED, radius, space, Txt} from '../../ui';

interface Segment<Key> {
  key: Key;
  label: string;
  /** A few words after the label, such as how many are new. */
  badge?: string;
  /** What screen readers say instead of label and badge. */
  spoken?: string;
}

interface SegmentTabsProps<Key> {
  label: string;
  tabs: Segment<Key>[];
  value: Key;
  onChange: (key: Key) => void;
}

/** Tabs for two or three lists that share one page. */
export const SegmentTabs = <Key extends string>({label, tabs, value, onChange}: SegmentTabsProps<Key>) => (
  <View accessibilityRole="tablist" accessibilityLabel={label} style={styles.track}>
    {tabs.map(({key, label: word, badge, spoken = word}) => {
      const isChosen = key === value;
      return (
        <Pressable
          key={key}
          accessibilityRole="tab"
          accessibilityLabel={spoken}
          accessibilityState={{selected: isChosen}}
          onPress={() => onChange(key)}
          {...OWN_LINE_WHEN_ENLARGED}
          style={[styles.tab, isChosen && {backgroundColor: color.ink}]}
        >
          <Txt
            variant="strongS"
            align="center"
            color={isChosen ? color.white : color.greyInk}
            style={{flexShrink: 1, fontFamily: isChosen ? font.extrabold : font.bold}}
          >
            {word}
          </Txt>
          {badge && (
            <View style={styles.badge}>
              <Txt variant="chipText">{badge}</Txt>
            </View>
          )}
        </Pressable>
      );
    })}
  </View>
);

const styles = StyleSheet.create({
  track: {flexDirection: 'row', padding: space.xs, borderRadius: radius.card, backgroundColor: color.fog2},
  tab: {
    flex: 1,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.xs,
    minHeight: 46,
    paddingVertical: space.xs,
    paddingHorizontal: space.s,
    borderRadius: 18,
  },
  badge: {paddingHorizontal: space.s, borderRadius: radius.pill, backgroundColor: color.signal},
});
