import {Alert} from 'react-native';
import {discardJob, type QueueJob, retryNow} from '../../core/queue/jobQueue';
import {useRequest} from '../../core/requests/useRequest';
import {fmtKenyanTime} from '../../i18n/dates';
import {ActionButton, EmptyState, Txt} from '../../ui';
import {JobRow} from '../sending/JobRow';
import {isWaiting} from '../sending/jobWords';
import {CanvassScreen} from './CanvassScreen';
import {useCanvassJobs} from './useDoors';

/** Lists every knock that is still on the phone, and why one was not accepted. */
export function CanvassSendingScreen() {
  const jobs = useCanvassJobs();
  const {busy, send} = useRequest();
  const waitingCount = jobs.filter(isWaiting).length;
  return (
    <CanvassScreen
      title="Sending"
      footer={
        waitingCount > 0 && (
          <ActionButton
            variant="green"
            leadingIcon="send"
            title="Send now"
            loading={busy}
            onPress={() => void send(retryNow)}
          />
        )
      }
    >
      <Txt variant="bodyL">
        {waitingCount
          ? `${waitingCount} on the phone. They send by themselves when there is signal.`
          : jobs.some(({rejected}) => rejected)
            ? 'Not everything was accepted.'
            : 'Everything is sent.'}
      </Txt>
      {jobs.map(job => (
        <KnockRow key={job.id} job={job} />
      ))}
      {!jobs.length && (
        <EmptyState icon="send" title="Nothing yet" body="Your knocks show here as they send." />
      )}
    </CanvassScreen>
  );
}

function KnockRow({job}: {job: QueueJob}) {
  const {id, rejected, status, error, createdAt, attempts} = job;
  const clear = async () => {
    if (!(await discardJob(id))) Alert.alert('Not cleared', 'Please try again.');
  };
  const appearance = rejected
    ? ({icon: 'alert', tone: 'coral'} as const)
    : status === 'received'
      ? ({icon: 'check', tone: 'green'} as const)
      : ({icon: 'clock', tone: 'amber'} as const);
  return (
    <JobRow
      {...appearance}
      job={job}
      subtitle={
        rejected && error
          ? `${error} · tap to clear`
          : fmtKenyanTime(createdAt) + (attempts > 1 ? ` · tried ${attempts} times` : '')
      }
      onClear={clear}
    />
  );
}
