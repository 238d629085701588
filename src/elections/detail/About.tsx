import {StyleSheet, Text, View} from 'react-native';
import {asRecord, asText} from '../../core/readers';
import {useT} from '../../i18n';
import {Card, color, FailedState, ProgressBar, SectionHeader, space, spokenAs, Txt, type} from '../../ui';
import {fmtNum} from '../numbers';
import type {Election} from '../records';
import type {Figures} from './turnout';
import '../texts/detail';
import '../texts/elections';

interface AboutProps {
  election: Election;
  /** Null while they may not be shown. */
  figures: Figures | null;
  figuresFailed: boolean;
  refreshing: boolean;
  onRetry: () => void;
}

/** What the election is about, and how many have voted. */
export function About({election, figures, figuresFailed, refreshing, onRetry}: AboutProps) {
  const {t} = useT();
  const description = asText(asRecord(election.rules).description);
  if (!description && !figures && !figuresFailed) return null;
  return (
    <>
      <SectionHeader variant="title" title={t('elections.detail.about')} />
      <Card padding={18} style={styles.card}>
        {description !== '' && (
          <Txt variant="body" color={color.ink2}>
            {description}
          </Txt>
        )}
        {figures && <FigureTiles figures={figures} />}
        {figuresFailed && (
          <FailedState
            bare
            title={t('elections.detail.turnoutFailed')}
            body={t('elections.detail.turnoutFailedBody')}
            onRetry={onRetry}
            retrying={refreshing}
          />
        )}
      </Card>
    </>
  );
}

function FigureTiles({figures: {eligible, voted, turnout}}: {figures: Figures}) {
  const {t} = useT();
  const rounded = turnout === null ? null : Math.round(turnout);
  return (
    <>
      <View style={styles.figures}>
        <Figure label={t('elections.detail.onRoll')} value={fmtNum(eligible)} />
        <Figure label={t('elections.detail.voted')} value={fmtNum(voted)} />
        <Figure label={t('elections.turnout')} value={rounded === null ? '—' : `${rounded}%`} />
      </View>
      {rounded !== null && (
        <ProgressBar value={rounded / 100} accessibilityLabel={t('elections.turnoutA11y', {pct: rounded})} />
      )}
      {eligible !== null && voted !== null && turnout !== null && (
        <Txt variant="bodyS" color={color.slate}>
          {t('elections.detail.membersVoted', {
            voted: fmtNum(voted),
            eligible: fmtNum(eligible),
            pct: Number.isInteger(turnout) ? turnout : turnout.toFixed(1),
          })}
        </Txt>
      )}
    </>
  );
}

const Figure = ({label, value}: {label: string; value: string}) => (
  <View {...spokenAs(`${label.toLowerCase()}: ${value}`)} style={styles.figure}>
    <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.7} style={styles.label}>
      {label}
    </Text>
    <Text numberOfLines={1} adjustsFontSizeToFit minimumFontScale={0.5} style={styles.value}>
      {value}
    </Text>
  </View>
);

const styles = StyleSheet.create({
  card: {gap: space.m},
  figures: {flexDirection: 'row', gap: space.s},
  figure: {flex: 1, minWidth: 0, padding: 10, gap: 2, borderRadius: 14, backgroundColor: color.fog},
  label: {...type.chipText, color: color.slate},
  value: {...type.figureM, color: color.ink},
});
