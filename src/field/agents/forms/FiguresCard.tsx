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
  /** A form whose photo was read. Where the agent's number differs from the photo's, the card shows both. */
  compareWith?: ResultForm | null;
}

const votesInPhoto = ({lines, readerFigures}: ResultForm, candidateId: string) =>
  readerFigures
    ? readerFigures.lines.find(line => line.candidateId === candidateId)?.votes
    : lines.find(({id}) => id === candidateId)?.aiVotes;

/** The numbers of a result form, typed from the paper. */
export function FiguresCard({title, hint, candidates, figures, compareWith}: FiguresCardProps) {
  const {t} = useT();
  const {texts, type, check, total} = figures;
  const totalsInPhoto: Partial<FormFigures> = compareWith?.readerFigures ?? {};
  return (
    <>
      <SectionHeader variant="title" title={title} />
      {hint && <Txt>{hint}</Txt>}
      <Card>
        {candidates.map(({id, name, partyAbbrev}) => (
          <CountField
            key={id}
            label={name}
            subtitle={partyAbbrev}
            value={texts.votes[id] ?? ''}
            onChange={value => type({votes: {...texts.votes, [id]: value}})}
            numberInPhoto={compareWith && votesInPhoto(compareWith, id)}
          />
        ))}
        <CountField
          label={t('agent.form.rejected')}
          value={texts.rejected}
          onChange={rejected => type({rejected})}
          numberInPhoto={totalsInPhoto.rejectedVotes}
        />
        <CountField
          label={t('agent.form.totalValid')}
          accessibilityLabel={t('agent.form.totalValid')}
          value={texts.total}
          onChange={value => type({total: value})}
          numberInPhoto={totalsInPhoto.totalValidVotes}
        />
        <SumBox check={check} total={total} />
      </Card>
    </>
  );
}

function SumBox({check, total}: {check: Figures['check']; total: number | null}) {
  const {t} = useT();
  const {sum, matches} = check;
  const appearance =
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
      style={[styles.sum, {backgroundColor: appearance.face}]}
    >
      <Icon name={appearance.icon} color={appearance.text} />
      <View style={styles.texts}>
        <Txt variant="strong" color={appearance.text}>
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
