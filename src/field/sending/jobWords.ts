import type {QueueJob} from '../../core/queue/jobQueue';
import {tr} from '../../i18n';
import './texts';

type JobState = Pick<QueueJob, 'status' | 'rejected'>;

/** Returns the label and tone of a report's state in the queue. */
export function jobWords(job: JobState | null) {
  if (!job) return {label: tr('agent.job.notSent'), tone: 'grey'} as const;
  if (job.rejected) return {label: tr('agent.job.notAccepted'), tone: 'warm'} as const;
  if (job.status === 'sending') return {label: tr('agent.job.sending'), tone: 'amber'} as const;
  if (job.status === 'received') return {label: tr('agent.job.received'), tone: 'ok'} as const;
  return {label: tr('agent.job.saved'), tone: 'amber'} as const;
}

export const isWaiting = ({status, rejected}: JobState) => status !== 'received' && !rejected;
