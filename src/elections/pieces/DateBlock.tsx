import {StyleSheet, Text, View} from 'react-native';
import type {dateTileOf} from '../../i18n/dates';
import {color, Icon, type} from '../../ui';

/**
 * Shows a date as a calendar leaf, or a clock if there is none. Screen readers read the date from the row around it.
 */
export function DateBlock({tile}: {tile: ReturnType<typeof dateTileOf>}) {
  return (
    <View aria-hidden style={styles.block}>
      {tile ? (
        <>
          <Text style={styles.small}>{tile.weekday.toUpperCase()}</Text>
          <Text style={styles.day}>{tile.day}</Text>
          <Text style={styles.small}>{tile.month.toUpperCase()}</Text>
        </>
      ) : (
        <Icon name="clock" color={color.okInk} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  block: {
    width: 60,
    minHeight: 72,
    paddingVertical: 6,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.tileGreen,
  },
  small: {...type.tag, fontSize: 10.5, lineHeight: 13, letterSpacing: 0, color: color.okInk},
  day: {...type.figureM, color: color.ink},
});
