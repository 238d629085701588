import {StyleSheet, View} from 'react-native';
import {useClock} from '../../core/useClock';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {Button, Card, color, font, Pill, space, Txt} from '../../ui';
import {ReservedSpace} from '../pieces/ReservedSpace';
import {receiptStateOf} from '../receiptCodes';
import {pillToneOf} from '../statuses';
import {isToday, timeLeft} from '../votingTimes';
import type {ElectionFacts} from './facts';
import {Turnout} from './Turnout';
import {useElectionActions} from './useElectionActions';
import '../texts/elections';
import '../texts/home';

/** Shows an election that is open or over. */
export function ElectionCard({facts}: {facts: ElectionFacts}) {
  const {t} = useT();
  const {election, status, opens, closes, isOpen, hasVoted, turnout, subtitle} = facts;
  const {action, details, isReceipt} = useElectionActions(facts);
  const date = !isOpen && (fmtDate(closes) ?? fmtDate(opens));
  return (
    <Card padding={18} style={styles.card}>
      <View>
        <View style={styles.head}>
          <Txt variant="rowTitle" accessibilityRole="header" style={styles.title}>
            {election.title}
          </Txt>
          {date && (
            <Txt variant="bodyS" color={color.slate}>
              {date}
            </Txt>
          )}
        </View>
        {subtitle !== '' && (
          <Txt variant="rowSub" color={color.slate}>
            {subtitle}
          </Txt>
        )}
      </View>
      <View style={styles.chips}>
        <Pill tone={pillToneOf(status.tone)} label={status.label} />
        {isOpen && isToday(closes) && <Pill tone="warm" label={t('elections.closesToday')} />}
        {hasVoted && (
          <Pill
            tone="ok"
            icon="check"
            label={t('elections.youVotedState', {
              state: receiptStateOf(election.status).chip.toLowerCase(),
            })}
          />
        )}
      </View>
      {turnout && <Turnout turnout={turnout} isOpen={isOpen} />}
      <StateLine facts={facts} />
      <View style={styles.buttons}>
        {action && (
          <Button
            {...action}
            size="m"
            variant={isReceipt ? 'secondary' : 'primary'}
            full={false}
            style={styles.button}
          />
        )}
        <Button {...details} size="m" variant="secondary" full={false} style={styles.button} />
      </View>
    </Card>
  );
}

/** One line about the member's ballot, or the time that is left. */
function StateLine({facts}: {facts: ElectionFacts}) {
  const {t, tPlural} = useT();
  const now = useClock();
  const {election, isOpen, isAwaitingVote, isVoteUnknown, hasVoted, closes, raceCount} = facts;
  if (isAwaitingVote) {
    return (
      <Txt variant="bodyS" color={color.slate}>
        <Txt variant="bodyS" style={styles.strong}>
          {`${t('elections.notVotedYet')} `}
        </Txt>
        {t('elections.sealed')}
      </Txt>
    );
  }
  if (isVoteUnknown || (hasVoted && !isOpen)) {
    return (
      <Txt variant="bodyS" color={color.slate}>
        {isVoteUnknown ? t('home.hero.statusUnknown') : receiptStateOf(election.status).line}
      </Txt>
    );
  }
  const left = isOpen && timeLeft(closes, now);
  if (!left) return null;
  const count = ` · ${tPlural('elections.positionCount', raceCount ?? 1)}`;
  return (
    <Txt variant="bodyS" color={color.slate}>
      {t('elections.closesInLeft', {left})}
      {raceCount === null ? <ReservedSpace>{count}</ReservedSpace> : raceCount > 0 && count}
    </Txt>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.m},
  head: {flexDirection: 'row', alignItems: 'baseline', gap: space.m},
  title: {flex: 1, minWidth: 0},
  chips: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  strong: {fontFamily: font.bold},
  buttons: {flexDirection: 'row', gap: space.s},
  button: {flex: 1, paddingHorizontal: space.s},
});
