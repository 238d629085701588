import {tr} from '../../i18n';
import '../texts/uploads';
import type {UploadJob} from './uploadQueue';

export type ShownStatus = 'sent' | 'sending' | 'retrying' | 'failed' | 'waiting';

export function shownStatusOf(
  {status, attempts, notBefore = 0}: Pick<UploadJob, 'status' | 'attempts' | 'notBefore'>,
  now = Date.now(),
): ShownStatus {
  if (status === 'done') return 'sent';
  if (status === 'running') return 'sending';
  if (status === 'failed') return 'failed';
  if (attempts > 0) return notBefore > now ? 'retrying' : 'sending';
  return 'waiting';
}

/** Returns what a member reads about one upload. */
export function uploadStatusText(job: UploadJob, now = Date.now()): string {
  const {attempts, maxAttempts, notBefore = 0, error} = job;
  switch (shownStatusOf(job, now)) {
    case 'sent':
      return tr('kyc.up.sent');
    case 'sending':
      return attempts > 1 ? tr('kyc.up.sendingTry', {n: attempts, max: maxAttempts}) : tr('common.sending');
    case 'waiting':
      return tr('kyc.up.waiting');
    case 'retrying':
      return tr('kyc.up.retrying', {s: Math.max(1, Math.ceil((notBefore - now) / 1000))});
    case 'failed':
      return error ? tr('kyc.up.notSentWhy', {error}) : tr('kyc.up.notSent');
  }
}
