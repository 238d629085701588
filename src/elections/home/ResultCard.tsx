import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {Card, color, font, Icon, IconBadge, radius, space, Txt, type} from '../../ui';
import {statusOf} from '../statuses';
import {timelineOf, votingClosesOf} from '../votingTimes';
import type {CandidateShare, LatestResult} from './latestResult';
import '../texts/home';

const shareText = ({name, pct}: CandidateShare) => (pct === null ? name : `${name} ${Math.round(pct)}%`);

interface ResultCardProps {
  result: LatestResult;
  hasVoted: boolean;
  onPress: () => void;
}

/** Shows the leader and the runner-up of the first race. */
export function ResultCard({result, hasVoted, onPress}: ResultCardProps) {
  const {t} = useT();
  const {election, position, otherRaceCount} = result;
  const [leader, second] = position.candidates;
  const closedOn = fmtDate(votingClosesOf(timelineOf(election)));
  const status = [statusOf(election.status).label, closedOn && t('home.latest.closedOn', {date: closedOn})]
    .filter(Boolean)
    .join(' · ');
  const spoken = [
    election.title,
    position.title,
    status,
    leader && shareText(leader),
    second && shareText(second),
    hasVoted && t('home.latest.votedA11y'),
  ];
  return (
    <Card
      padding={18}
      onPress={onPress}
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      accessibilityHint={t('home.latest.hint')}
      style={styles.card}
    >
      <View style={styles.head}>
        <IconBadge glyph="results" />
        <View style={styles.titles}>
          <Text numberOfLines={2} style={styles.title}>
            {election.title}
          </Text>
          <Txt variant="rowSub" color={color.slate}>
            {[otherRaceCount > 0 && position.title, status].filter(Boolean).join(' · ')}
          </Txt>
        </View>
      </View>
      {leader?.pct != null && <ShareBar percent={leader.pct} hasSecond={second !== undefined} />}
      <View style={styles.names}>
        {leader && <Text style={styles.leader}>{shareText(leader)}</Text>}
        {second && <Text style={styles.second}>{shareText(second)}</Text>}
      </View>
      {hasVoted && (
        <View style={styles.voted}>
          <Icon name="check" size={18} color={color.brandDeep} />
          <Txt variant="strongS" color={color.brandDeep}>
            {t('home.latest.voted')}
          </Txt>
        </View>
      )}
    </Card>
  );
}

function ShareBar({percent, hasSecond}: {percent: number; hasSecond: boolean}) {
  const share = Math.min(100, Math.max(0, percent));
  return (
    <View aria-hidden style={styles.bar}>
      <View style={{width: `${share}%`, backgroundColor: color.brand}} />
      {share < 100 && <View style={styles.divider} />}
      <View style={{flex: 1, backgroundColor: hasSecond ? color.slate : color.fog2}} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.m},
  head: {flexDirection: 'row', alignItems: 'center', gap: 14},
  titles: {flex: 1, minWidth: 0, gap: 2},
  title: {...type.rowTitle, color: color.ink},
  bar: {flexDirection: 'row', height: 14, borderRadius: radius.pill, overflow: 'hidden'},
  divider: {width: 2, backgroundColor: color.white},
  names: {flexDirection: 'row', justifyContent: 'space-between', gap: space.m},
  leader: {...type.strongS, color: color.ink, flexShrink: 1},
  second: {...type.strongS, fontFamily: font.medium, color: color.slate, flexShrink: 1, textAlign: 'right'},
  voted: {flexDirection: 'row', alignItems: 'center', gap: space.s},
});
