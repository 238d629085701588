import {StyleSheet, View} from 'react-native';
import {useClock} from '../../core/useClock';
import {useT} from '../../i18n';
import {ActionHero, color, font, Pill, space, Txt} from '../../ui';
import {StatBox, StatRow} from '../pieces/StatBoxes';
import {isToday, timeLeft} from '../votingTimes';
import type {ElectionFacts} from './facts';
import {Turnout} from './Turnout';
import {useElectionActions} from './useElectionActions';
import '../texts/elections';
import '../texts/home';

/** Shows the first open election, as the large card on top of the list. */
export function OpenHero({facts}: {facts: ElectionFacts}) {
  const {t} = useT();
  const now = useClock();
  const {
    election,
    closes,
    raceCount,
    candidateCount,
    turnout,
    isAwaitingVote,
    isVoteUnknown,
    hasVoted,
    receiptLine,
    subtitle,
  } = facts;
  const {action, details, isReceipt} = useElectionActions(facts);
  const mainButton = action ?? details;
  return (
    <ActionHero
      chip={t('elections.votingIsOpen')}
      tags={isToday(closes) && <Pill tone="warm" label={t('elections.closesToday')} />}
      title={election.title ?? ''}
      line={subtitle || undefined}
      action={{
        label: mainButton.title,
        onPress: mainButton.onPress,
        accessibilityLabel: mainButton.accessibilityLabel,
        accessibilityHint: mainButton.accessibilityHint,
        icon: isReceipt ? null : undefined,
      }}
      secondary={
        action
          ? {label: details.title, accessibilityLabel: details.accessibilityLabel, onPress: details.onPress}
          : undefined
      }
    >
      <View style={styles.facts}>
        <StatRow>
          <StatBox label={t('elections.closesIn')} value={timeLeft(closes, now) ?? '—'} />
          <StatBox label={t('elections.positions')} value={String(raceCount ?? '—')} />
          <StatBox label={t('elections.candidates')} value={String(candidateCount ?? '—')} />
        </StatRow>
        {turnout && <Turnout onGreen isOpen turnout={turnout} />}
        <Txt variant="bodyS" color={color.onBrandMuted}>
          {(isAwaitingVote || hasVoted) && (
            <Txt variant="bodyS" style={styles.strong}>
              {`${t(hasVoted ? 'elections.youVoted' : 'elections.notVotedYet')} `}
            </Txt>
          )}
          {hasVoted ? receiptLine : t(isVoteUnknown ? 'home.hero.statusUnknown' : 'elections.sealed')}
        </Txt>
      </View>
    </ActionHero>
  );
}

const styles = StyleSheet.create({
  facts: {gap: space.m},
  strong: {fontFamily: font.bold},
});
