import {StyleSheet} from 'react-native';
import {useT} from '../../i18n';
import {fmtNum} from '../../i18n/numbers';
import {Card, color, FailedState, ProgressBar, SectionHeader, space, Txt} from '../../ui';
import {StatBox, StatRow} from '../pieces/StatBoxes';
import type {Election} from '../records';
import type {Figures} from '../turnout';
import '../texts/detail';
import '../texts/elections';

interface AboutProps {
  election: Election;
  /** Null while the turnout may not be shown. */
  figures: Figures | null;
  figuresFailed: boolean;
  onRetry: () => void;
}

/** Shows what the election is about, and how many have voted. */
export function About({election, figures, figuresFailed, onRetry}: AboutProps) {
  const {t} = useT();
  const description = election.rules?.description;
  if (!description && !figures && !figuresFailed) return null;
  return (
    <>
      <SectionHeader variant="title" title={t('elections.detail.about')} />
      <Card padding={18} style={styles.card}>
        {description && (
          <Txt variant="body" color={color.ink2}>
            {description}
          </Txt>
        )}
        {figures && <TurnoutFigures figures={figures} />}
        {figuresFailed && (
          <FailedState
            bare
            title={t('elections.detail.turnoutFailed')}
            body={t('elections.detail.turnoutFailedBody')}
            onRetry={onRetry}
          />
        )}
      </Card>
    </>
  );
}

function TurnoutFigures({figures: {eligible, voted, turnoutPercent}}: {figures: Figures}) {
  const {t} = useT();
  const rounded = turnoutPercent === null ? null : Math.round(turnoutPercent);
  return (
    <>
      <StatRow>
        <StatBox onWhite label={t('elections.detail.onRoll')} value={fmtNum(eligible)} />
        <StatBox onWhite label={t('elections.detail.voted')} value={fmtNum(voted)} />
        <StatBox onWhite label={t('elections.turnout')} value={rounded === null ? '—' : `${rounded}%`} />
      </StatRow>
      {rounded !== null && (
        <ProgressBar value={rounded / 100} accessibilityLabel={t('elections.turnoutA11y', {pct: rounded})} />
      )}
      {eligible !== null && voted !== null && turnoutPercent !== null && (
        <Txt variant="bodyS" color={color.slate}>
          {t('elections.detail.membersVoted', {
            voted: fmtNum(voted),
            eligible: fmtNum(eligible),
            pct: Number.isInteger(turnoutPercent) ? turnoutPercent : turnoutPercent.toFixed(1),
          })}
        </Txt>
      )}
    </>
  );
}

const styles = StyleSheet.create({card: {gap: space.m}});
