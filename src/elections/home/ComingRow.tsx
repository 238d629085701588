import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {dateTileOf, fmtDayTime} from '../../i18n/dates';
import {color, ListRow, size, type} from '../../ui';
import type {Election} from '../records';
import {timelineOf, votingOpensOf} from '../votingTimes';
import '../texts/home';

export function ComingRow({election, onPress}: {election: Election; onPress: () => void}) {
  const {t} = useT();
  const opens = votingOpensOf(timelineOf(election));
  const day = dateTileOf(opens);
  const when = day ? t('home.hero.opensAt', {when: fmtDayTime(opens)}) : t('home.coming.dateNotSet');
  const nominations = election.status === 'REGISTRATION_OPEN' ? t('home.hero.nominationsOpen') : null;
  return (
    <ListRow
      size="large"
      chevron={false}
      glyph="elections"
      leading={
        day && (
          <View aria-hidden style={styles.day}>
            <Text style={styles.month}>{day.month.toUpperCase()}</Text>
            <Text style={styles.number}>{day.day}</Text>
          </View>
        )
      }
      // "Nominations open" is shown above the title: below it, there is no room beside the date on most phones.
      eyebrow={nominations ?? undefined}
      eyebrowColor={color.amberInk}
      title={election.title ?? ''}
      subtitle={when}
      accessibilityLabel={[election.title, when, nominations?.toLowerCase()].filter(Boolean).join(', ')}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  day: {
    width: size.tileIcon,
    height: size.tileIcon,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.tileGreen,
  },
  month: {...type.tag, color: color.okInk},
  number: {...type.figureM, color: color.ink},
});
