import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {dateTileOf, fmtDate, fmtDayTime, validDate} from '../../i18n/dates';
import {Card, color, Icon, Pill, space, Txt} from '../../ui';
import {DateBlock} from '../pieces/DateBlock';
import {ReservedSpace} from '../pieces/ReservedSpace';
import {pillToneOf} from '../statuses';
import {timelineOf, votingWindowOf} from '../votingTimes';
import type {ElectionFacts} from './facts';
import '../texts/elections';
import '../texts/list';

/** Shows an election that is still to come. */
export function ComingRow({facts}: {facts: ElectionFacts}) {
  const {t, tPlural} = useT();
  const navigation = useNavigation();
  const {election, status, opens, closes, raceCount} = facts;
  const {nominationCloses} = timelineOf(election);
  const window = votingWindowOf(opens, closes);
  const line = raceCount === null ? window : `${window} · ${tPlural('elections.positionCount', raceCount)}`;
  const date = fmtDate(opens);
  const spoken = [election.title, status.label, date && t('elections.list.votingOn', {date}), line];
  return (
    <Card
      padding={14}
      onPress={() => navigation.navigate('ElectionDetail', {id: election.id})}
      accessibilityLabel={spoken.filter(Boolean).join(', ')}
      accessibilityHint={t('elections.list.opensElection')}
      style={styles.row}
    >
      <DateBlock tile={dateTileOf(opens)} />
      <View style={styles.texts}>
        <Txt variant="rowTitle">{election.title}</Txt>
        <Txt variant="bodyS" color={color.slate}>
          {line}
          {raceCount === null && (
            <ReservedSpace>{` · ${tPlural('elections.positionCount', 1)}`}</ReservedSpace>
          )}
        </Txt>
        {validDate(nominationCloses) && (
          <Txt variant="bodyS" color={color.slate}>
            {t('elections.list.nominationsClose', {when: fmtDayTime(nominationCloses)})}
          </Txt>
        )}
        <Pill tone={pillToneOf(status.tone)} label={status.label} style={styles.pill} />
      </View>
      <Icon name="chevron" color={color.ink3} />
    </Card>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 14},
  texts: {flex: 1, minWidth: 0, gap: 2},
  pill: {marginTop: space.xs},
});
