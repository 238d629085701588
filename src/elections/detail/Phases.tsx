import {StyleSheet, View} from 'react-native';
import {useClock} from '../../core/useClock';
import {useT} from '../../i18n';
import {Card, color, Icon, Pill, SectionHeader, Spoken, space, Txt} from '../../ui';
import {CountNote} from '../pieces/CountNote';
import type {Election} from '../records';
import {type Phase, type PhaseState, phasesOf} from './phasesOf';
import '../texts/detail';

const PILLS = {
  done: {label: 'elections.detail.phase.done', tone: 'ok'},
  now: {label: 'elections.detail.phase.now', tone: 'ink'},
  next: {label: 'elections.detail.phase.next', tone: 'grey'},
} as const;

export function Phases({election}: {election: Election}) {
  const {t} = useT();
  const now = useClock();
  return (
    <>
      <SectionHeader
        variant="title"
        title={t('elections.detail.phases')}
        right={<CountNote muted>{t('elections.detail.phasesBy')}</CountNote>}
      />
      <Card padding={18} style={styles.card}>
        {phasesOf(election, now).map(phase => (
          <PhaseRow key={phase.name} {...phase} />
        ))}
      </Card>
    </>
  );
}

function PhaseRow({name, when, state}: Phase) {
  const {t} = useT();
  const {label, tone} = PILLS[state];
  return (
    <Spoken label={`${name}, ${t(label).toLowerCase()}. ${when}`} style={styles.row}>
      <Marker state={state} />
      <View style={styles.texts}>
        <View style={styles.name}>
          <Txt variant="strong" style={{flex: 1}}>
            {name}
          </Txt>
          <Pill label={t(label)} tone={tone} />
        </View>
        {when !== '' && (
          <Txt variant="bodyS" color={color.slate}>
            {when}
          </Txt>
        )}
      </View>
    </Spoken>
  );
}

const Marker = ({state}: {state: PhaseState}) => (
  <View style={[styles.marker, styles[state]]}>
    {state === 'done' && <Icon name="check" size={16} strokeWidth={3} color={color.ink} />}
    {state === 'now' && <View style={styles.dot} />}
  </View>
);

const styles = StyleSheet.create({
  card: {gap: space.l},
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: space.m},
  name: {flexDirection: 'row', gap: space.s},
  texts: {flex: 1, minWidth: 0},
  marker: {width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center'},
  done: {backgroundColor: color.brand},
  now: {backgroundColor: color.ink},
  next: {backgroundColor: color.white, borderWidth: 2, borderColor: color.accentGrey},
  dot: {width: 10, height: 10, borderRadius: 5, backgroundColor: color.mint},
});
