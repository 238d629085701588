import {StyleSheet, View} from 'react-native';
import {color, font, radius, Txt} from '../../ui';

export const DayChip = ({label}: {label: string}) => (
  <View style={styles.chip}>
    <Txt accessibilityRole="header" variant="small" color={color.greyInk} style={styles.label}>
      {label}
    </Txt>
  </View>
);

const styles = StyleSheet.create({
  chip: {
    alignSelf: 'center',
    paddingHorizontal: 14,
    paddingVertical: 5,
    borderRadius: radius.pill,
    backgroundColor: color.greySoft,
  },
  label: {fontFamily: font.bold},
});
