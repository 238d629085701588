import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtNum} from '../../i18n/numbers';
import {Card, color, Pill, ProgressBar, SectionHeader, Spoken, space, Txt} from '../../ui';
import type {BallotPaper} from '../ballotPaper';
import {type CandidateResult, type ReleasedResults, withDistinctNames} from './readResults';
import '../texts/detail';
import '../texts/records';

/** The votes of every race, once they are released. */
export function Results({races, isCertified, paper}: ReleasedResults & {paper: BallotPaper | null}) {
  const {t} = useT();
  return (
    <>
      <SectionHeader
        variant="title"
        title={t(isCertified ? 'elections.detail.officialResults' : 'elections.status.RESULTS_ANNOUNCED')}
        right={
          <Pill
            tone={isCertified ? 'ok' : 'amber'}
            label={t(isCertified ? 'elections.detail.certified' : 'elections.detail.provisional')}
          />
        }
      />
      {races.map(({id, title, candidates}) => (
        <Card key={id} padding={18} style={styles.card}>
          <Txt variant="rowTitle" accessibilityRole="header">
            {title}
          </Txt>
          {withDistinctNames(candidates, paper).map(candidate => (
            <ResultRow key={candidate.id} {...candidate} />
          ))}
        </Card>
      ))}
    </>
  );
}

function ResultRow({name, votes, percentage, isWinner, share}: CandidateResult) {
  const {t} = useT();
  const pct = percentage ?? '—';
  const spoken =
    t('elections.detail.resultA11y', {name, votes: votes ?? '—', pct}) +
    (isWinner ? t('elections.detail.electedA11y') : '');
  return (
    <View style={styles.result}>
      <Spoken label={spoken} style={styles.line}>
        <Txt variant="strong" style={styles.name}>
          {name}
        </Txt>
        {isWinner && <Pill tone="brand" label={t('elections.detail.elected')} />}
        <View style={styles.figures}>
          <Txt variant="strong" style={styles.figure}>
            {fmtNum(votes)}
          </Txt>
          {percentage !== null && (
            <Txt variant="bodyS" color={color.slate} style={styles.figure}>
              {percentage}%
            </Txt>
          )}
        </View>
      </Spoken>
      <ProgressBar
        value={share}
        color={isWinner ? color.brand : color.slate}
        accessibilityLabel={t('elections.detail.resultBarA11y', {name, pct})}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.l},
  result: {gap: space.s},
  line: {flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', gap: space.s},
  name: {flexGrow: 1, flexShrink: 1},
  // Beside a long name there is no room: votes and percentage then move below it together, to the right.
  figures: {flexDirection: 'row', alignItems: 'center', gap: space.s, marginLeft: 'auto'},
  figure: {fontVariant: ['tabular-nums']},
});
