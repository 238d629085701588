import {Alert} from 'react-native';
import {discardJob, retryNow} from '../../../core/queue/jobQueue';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {ActionButton, EmptyState, type IconName, Txt} from '../../../ui';
import {JobRow} from '../../sending/JobRow';
import {isWaiting} from '../../sending/jobWords';
import {AgentScreen} from '../AgentScreen';
import {JOB} from '../jobs';
import '../texts/day';
import {useAgentJobs} from '../useAgent';

const JOB_ICONS: Record<string, IconName> = {
  [JOB.checkIn]: 'clock',
  [JOB.turnout]: 'user-check',
  [JOB.form]: 'camera',
  [JOB.formConfirm]: 'doc-check',
  [JOB.incident]: 'alert',
  [JOB.incidentMedia]: 'camera',
};

/** Lists every report that is still on the phone, and why one was refused. */
export function AgentSendingScreen() {
  const {t} = useT();
  const jobs = useAgentJobs();
  const {busy, send} = useRequest();
  const waitingCount = jobs.filter(isWaiting).length;
  const isAnyRefused = jobs.some(({rejected}) => rejected);
  const clear = async (jobId: string) => {
    if (!(await discardJob(jobId))) return Alert.alert(t('agent.sending.notCleared'), t('common.errorRetry'));
    for (const {id, meta} of jobs) if (meta.incidentJobId === jobId) void discardJob(id);
  };
  const askToClear = (jobId: string) =>
    Alert.alert(t('agent.sending.clearTitle'), t('agent.sending.clearBody'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('common.delete'), style: 'destructive', onPress: () => clear(jobId)},
    ]);
  return (
    <AgentScreen
      title={t('agent.sending.title')}
      footer={
        waitingCount > 0 && (
          <ActionButton
            variant="green"
            leadingIcon="send"
            title={t('agent.sending.now')}
            loading={busy}
            onPress={() => void send(retryNow)}
          />
        )
      }
    >
      {waitingCount > 0 && <Txt variant="bodyL">{t('agent.sending.waiting', {n: waitingCount})}</Txt>}
      {(isAnyRefused || !waitingCount) && (
        <Txt variant="bodyL">{t(isAnyRefused ? 'agent.sending.someRefused' : 'agent.sending.allSent')}</Txt>
      )}
      {jobs.map(job => {
        const {id, kind, rejected, status, error, createdAt, attempts} = job;
        const tries = attempts > 1 ? ` · ${t('agent.sending.tried', {n: attempts})}` : '';
        return (
          <JobRow
            key={id}
            job={job}
            icon={JOB_ICONS[kind] ?? 'send'}
            tone={rejected ? 'coral' : status === 'received' ? 'green' : 'amber'}
            subtitle={rejected && error ? error : fmtKenyanTime(createdAt) + tries}
            onClear={() => askToClear(id)}
          />
        );
      })}
      {!jobs.length && (
        <EmptyState icon="send" title={t('agent.sending.none')} body={t('agent.sending.noneBody')} />
      )}
    </AgentScreen>
  );
}
