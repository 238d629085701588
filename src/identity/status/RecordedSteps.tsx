import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, Pill, space, Txt} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import {stepTitle} from '../kit/stepLabels';
import {StepDisc} from './StepDisc';
import '../texts/status';
import type {StepRow} from '../verification/summariseSteps';

function pillOf({done, officerFallback, fromRegistration, step, state}: StepRow) {
  if (done) {
    if (officerFallback) return {key: 'liveness.vs.pill.officer', tone: 'grey'} as const;
    if (step.key === 'review_submit') return {key: 'liveness.vs.pill.sent', tone: 'ok'} as const;
    return {
      key: 'liveness.vs.pill.done',
      tone: 'ok',
      icon: fromRegistration ? 'lock' : undefined,
    } as const;
  }
  if (state === 'sending') return {key: 'liveness.vs.pill.sending', tone: 'grey', dot: true} as const;
  if (state === 'notSent') return {key: 'liveness.vs.pill.notSent', tone: 'warm'} as const;
  return {key: 'liveness.vs.pill.notYet', tone: 'grey'} as const;
}

/** Lists the six steps as the server has them, without buttons. */
export function RecordedSteps({rows}: {rows: StepRow[]}) {
  const {t} = useT();
  return (
    <Card padding={0}>
      {rows.map((row, index) => {
        const {key, ...pill} = pillOf(row);
        const {number} = row.step;
        const title = stepTitle(t, row.step);
        const state = t(key).toLowerCase();
        const how = row.officerFallback
          ? t('liveness.vs.officerInstead')
          : row.done && row.fromRegistration
            ? t('liveness.vs.fromRegistration')
            : null;
        return (
          <Spoken
            key={row.step.key}
            label={t('liveness.vs.stepA11y', {n: number, title, state})}
            style={[styles.row, index > 0 && styles.divided]}
          >
            <StepDisc row={row} size={30} />
            <View style={styles.words}>
              <Txt variant="strongS">{title}</Txt>
              {how && (
                <Txt variant="small" color={color.slate}>
                  {how}
                </Txt>
              )}
            </View>
            <Pill label={t(key)} {...pill} style={styles.pill} />
          </Spoken>
        );
      })}
    </Card>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: 10,
    paddingHorizontal: 14,
  },
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  words: {flex: 1, minWidth: 0},
  pill: {alignSelf: 'center'},
});
