import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {fmtNum} from '../../../i18n/numbers';
import {Card, color, Icon, SectionHeader, space, Txt} from '../../../ui';
import type {Candidate} from '../records';
import '../texts/forms';
import {CountField} from './CountField';
import {type FormFigures, sumCheckWords} from './figures';
import type {ResultForm} from './ResultForm';
import type {Figures} from './useFigures';

interface FiguresCardProps {
  title: string;
  hint?: string;
  candidates: readonly Candidate[];
  figures: Figures;
  /** Shows the number read from the photo where it differs. */
  read?: ResultForm | null;
}

const votesRead = ({lines, readerFigures}: ResultForm, candidateId: string) =>
  readerFigures
    ? readerFigures.lines.find(line => line.candidateId === candidateId)?.votes
    : lines.find(({id}) => id === candidateId)?.aiVotes;

/** The numbers of a result form, typed from the paper. */
export function FiguresCard({title, hint, candidates, figures, read}: FiguresCardProps) {
  const {t} = useT();
  const {texts, type, check, total} = figures;
  const readTotals: Partial<FormFigures> = read?.readerFigures ?? {};
  return (
    <>
      <SectionHeader variant="title" title={title} />
      {hint && <Txt>{hint}</Txt>}
      <Card>
        {candidates.map(({id, name, partyAbbrev}) => (
          <CountField
            key={id}
            label={name}
            sub={partyAbbrev}
            value={texts.votes[id] ?? ''}
            onChange={value => type({votes: {...texts.votes, [id]: value}})}
            read={read && votesRead(read, id)}
          />
        ))}
        <CountField
          label={t('agent.form.rejected')}
          value={texts.rejected}
          onChange={rejected => type({rejected})}
          read={readTotals.rejectedVotes}
        />
        <CountField
          label={t('agent.form.totalValid')}
          accessibilityLabel={t('agent.form.totalValid')}
          value={texts.total}
          onChange={value => type({total: value})}
          read={readTotals.totalValidVotes}
        />
        <SumBox check={check} total={total} />
      </Card>
    </>
  );
}

function SumBox({check, total}: {check: Figures['check']; total: number | null}) {
  const {t} = useT();
  const {sum, matches} = check;
  const look =
    matches === null
      ? ({icon: 'info', face: color.greySoft, text: color.ink} as const)
      : matches
        ? ({icon: 'check', face: color.okSoft, text: color.okInk} as const)
        : ({icon: 'alert', face: color.negSoft, text: color.signalDeep} as const);
  const words = t(sumCheckWords(check));
  return (
    <View
      accessible
      accessibilityLiveRegion="polite"
      accessibilityLabel={words}
      style={[styles.sum, {backgroundColor: look.face}]}
    >
      <Icon name={look.icon} color={look.text} />
      <View style={styles.texts}>
        <Txt variant="strong" color={look.text}>
          {words}
        </Txt>
        <Txt>
          {t('agent.form.candidatesSum', {n: fmtNum(sum)})}
          {total !== null && ` · ${t('agent.form.totalN', {n: fmtNum(total)})}`}
        </Txt>
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  sum: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    marginTop: space.m,
    padding: space.m,
    borderRadius: 16,
  },
  texts: {flex: 1},
});
