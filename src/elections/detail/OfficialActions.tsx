import {type ComponentProps, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import type {IdempotencyKey} from '../../core/api/IdempotencyKey';
import {useActionFailure} from '../../core/requests/useActionFailure';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {Button, color, Icon, type IconName, space, Txt, useAnnounced} from '../../ui';
import type {Election} from '../records';
import {statusOf} from '../statuses';
import '../texts/detail';

interface Step {
  title: 'elections.detail.tally' | 'elections.detail.release' | 'elections.detail.certify';
  icon?: IconName;
  take: (electionId: string, key: IdempotencyKey) => Promise<unknown>;
}

const certify: Step = {
  title: 'elections.detail.certify',
  take: (id, key) => apiClient.updateElectionStatus(id, 'CERTIFIED', key),
};

/** The step that an officer can take next, by the election's status. */
const STEPS: Record<string, Step | undefined> = {
  VOTING_CLOSED: {title: 'elections.detail.tally', icon: 'list', take: apiClient.tallyElection},
  TALLYING: {
    title: 'elections.detail.release',
    take: (id, key) => apiClient.updateElectionStatus(id, 'RESULTS_ANNOUNCED', key),
  },
  RESULTS_ANNOUNCED: certify,
  DISPUTE_PERIOD: certify,
};

interface OfficialActionsProps {
  election: Election;
  /** Loads the election again. */
  reload: () => Promise<unknown>;
}

/** Shows officers the next step after voting: tally, release or certify. */
export function OfficialActions({election, reload}: OfficialActionsProps) {
  const {t} = useT();
  const {busy, send} = useRequest();
  const {idempotencyKey, failure, setFailure} = useActionFailure(election.status);
  const step = STEPS[election.status ?? ''];
  const [lastPressed, setLastPressed] = useState<Step>();
  const [firstStatus] = useState(election.status);
  useAnnounced(election.status === firstStatus ? null : statusOf(election.status).label);

  // Reloads the election after a failure too: if only the response was lost, the step was taken, and the next one must
  // be offered. The button stays busy until that is known.
  const press = (pressed: Step) => {
    setLastPressed(pressed);
    setFailure(null);
    void send(() => pressed.take(election.id, idempotencyKey).finally(reload), undefined, setFailure);
  };

  return (
    <>
      {step && (
        <StepButton
          key={step.title}
          title={t(step.title)}
          leadingIcon={step.icon}
          loading={busy}
          onPress={() => press(step)}
        />
      )}
      {/* Once a colleague has taken that step, the refusal would seem to be about the next one. */}
      {failure !== null && lastPressed === step && (
        <View accessibilityRole="alert" style={styles.failure}>
          <Icon name="alert" size={20} color={color.neg} />
          <Txt variant="bodyS" color={color.signalDeep} style={styles.message}>
            {messageOf(failure, t('common.errorRetry'))}
          </Txt>
        </View>
      )}
    </>
  );
}

/** Ignores presses at first: the button appears by itself, maybe where the officer is about to press something else. */
function StepButton(button: ComponentProps<typeof Button>) {
  const guarded = useMoveGuard({whenNew: true});
  return (
    <View ref={guarded}>
      <Button variant="secondary" {...button} />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: {
    flexDirection: 'row',
    gap: space.s,
    padding: space.m,
    borderRadius: 14,
    backgroundColor: color.negSoft,
  },
  message: {flex: 1},
});
