import {StyleSheet, View} from 'react-native';
import type {QueueJob} from '../../core/queue/jobQueue';
import {useT} from '../../i18n';
import {color, Icon, OWN_LINE_WHEN_ENLARGED, Spoken, space, Txt} from '../../ui';
import '../sending/texts';
import {useAnnouncedState} from '../sending/useAnnouncedState';
import './texts/frame';

const STEPS = ['agent.job.saved', 'agent.job.sending', 'agent.job.received'] as const;
const REACHED = {saved: 1, failed: 1, sending: 2, received: 3};

/** Shows how far a report has come: saved on the phone, being sent, or received. */
export function JobSteps({job}: {job: QueueJob | null}) {
  const {t} = useT();
  const reachedSteps = job ? REACHED[job.status] : 0;
  const spoken = t(reachedSteps ? STEPS[reachedSteps - 1]! : 'agent.job.notSent');
  const refusal = job?.rejected ? job.error : null;
  useAnnouncedState(job, refusal || spoken);
  return (
    <View style={styles.block}>
      <Spoken label={spoken} style={styles.steps}>
        {STEPS.map((step, index) => (
          <View key={step} {...OWN_LINE_WHEN_ENLARGED} style={styles.step}>
            <View style={[styles.disc, index < reachedSteps && styles.done]}>
              {index < reachedSteps && (
                <Icon
                  name={index === reachedSteps - 1 && job?.status !== 'received' ? 'clock' : 'check'}
                  size={20}
                  color={color.ink}
                />
              )}
            </View>
            <Txt variant="chipText" align="center" color={index < reachedSteps ? color.ink : color.ink3}>
              {t(step)}
            </Txt>
          </View>
        ))}
      </Spoken>
      {refusal ? <Txt color={color.signalDeep}>{refusal}</Txt> : null}
      {job?.status === 'failed' && !job.rejected && <Txt>{t('agent.ui.noSignalYet')}</Txt>}
    </View>
  );
}

const styles = StyleSheet.create({
  block: {gap: space.m},
  steps: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  step: {flex: 1, alignItems: 'center', gap: space.s},
  disc: {
    width: 40,
    height: 40,
    borderRadius: 20,
    borderWidth: 2,
    borderColor: color.line,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  done: {backgroundColor: color.brand, borderColor: color.brand},
});
