import {ActivityIndicator} from 'react-native';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {useT} from '../../../i18n';
import {ActionButton, Callout, Card, color, Txt} from '../../../ui';
import '../../sending/texts';
import {JobSteps} from '../JobSteps';
import '../texts/forms';
import type {ResultForm} from './ResultForm';

interface FormStatusProps {
  form: ResultForm | null;
  /** The job of the figures that are being sent or have arrived. */
  figuresJob: QueueJob | null;
  onCheckAgain: () => void;
  onTakeAgain: () => void;
}

/** Shows a form's status when there is nothing to type. */
export function FormStatus({form, figuresJob, onCheckAgain, onTakeAgain}: FormStatusProps) {
  const {t} = useT();
  if (!form || (figuresJob && figuresJob.status !== 'received')) {
    return (
      figuresJob && (
        <Card>
          {/* Not a heading: a heading gets the focus, which would be lost when this card disappears. */}
          <Txt variant="cardTitle">{t('agent.form.yourNumbers')}</Txt>
          <JobSteps job={figuresJob} />
        </Card>
      )
    );
  }
  const {status, comparison, howChecked, faults} = form;
  switch (status) {
    case 'AGENT_CONFIRMED':
    case 'VERIFIED':
      return (
        <Callout tone="mint">
          <Txt variant="strong">
            {t(status === 'VERIFIED' ? 'agent.formStatus.verified' : 'agent.formStatus.confirmed')}
          </Txt>
          <Txt>{comparison === 'MATCH' ? t('agent.compare.matchLine') : howChecked}</Txt>
        </Callout>
      );
    case 'RECEIVED':
    case 'READING':
      return (
        <Card>
          <ActivityIndicator aria-hidden color={color.brandDeep} />
          <Txt align="center">{t('agent.form.checking')}</Txt>
        </Card>
      );
    case 'READ':
    case 'NEEDS_REVIEW': {
      const differs = comparison === 'MISMATCH';
      return (
        <>
          <Callout tone="signal">
            <Txt variant="strong">{t(differs ? 'agent.compare.mismatch' : 'agent.form.hqChecking')}</Txt>
            <Txt>{t(differs ? 'agent.compare.mismatchLine' : 'agent.form.hqCheckingLine')}</Txt>
          </Callout>
          <ActionButton
            variant="line"
            leadingIcon="pencil"
            title={t('agent.form.checkMine')}
            onPress={onCheckAgain}
          />
        </>
      );
    }
    case 'REJECTED':
      return (
        <>
          <Callout tone="signal">
            <Txt variant="strong">{t('agent.job.notAccepted')}</Txt>
            {faults.map(fault => (
              <Txt key={fault}>{fault}</Txt>
            ))}
          </Callout>
          <TakeAgain onPress={onTakeAgain} />
        </>
      );
    case 'SUPERSEDED':
      return <Txt>{t('agent.form.superseded')}</Txt>;
    default:
      return null;
  }
}

export function TakeAgain({onPress}: {onPress: () => void}) {
  const {t} = useT();
  return (
    <ActionButton variant="green" leadingIcon="camera" title={t('agent.form.takeAgain')} onPress={onPress} />
  );
}
