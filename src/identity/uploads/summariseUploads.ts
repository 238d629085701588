import type {UploadKind} from '../identityRecords';
import type {IdentityStepKey} from '../identitySteps';
import type {UploadsByStep} from '../verification/summariseSteps';
import {isOfSession, type UploadJob} from './uploadQueue';

/** The uploads, grouped for display. */
export interface UploadSummary {
  jobs: UploadJob[];
  /** Being sent, or waiting for their turn. */
  busy: UploadJob[];
  failed: UploadJob[];
  sent: UploadJob[];
  byStep: UploadsByStep;
}

const STEP_OF: Record<UploadKind, IdentityStepKey> = {
  'doc-front': 'document_capture',
  'doc-back': 'document_capture',
  'doc-step': 'document_capture',
  selfie: 'selfie_with_id',
  'selfie-step': 'selfie_with_id',
  'liveness-video': 'liveness',
  'liveness-step': 'liveness',
  'fingerprint-step': 'biometric_attestation',
};

export const kindOf = ({key}: Pick<UploadJob, 'key'>) => key.split(':')[0] as UploadKind;

/** The identity step that an upload belongs to. */
export const stepOfUpload = (job: Pick<UploadJob, 'key'>): IdentityStepKey => STEP_OF[kindOf(job)];

/** Returns the uploads of one verification session, only the latest of each key. */
export function uploadsOf(jobs: UploadJob[], sessionId: string | null): UploadJob[] {
  const ofSession = sessionId ? jobs.filter(job => isOfSession(job, sessionId)) : [];
  return [...new Map(ofSession.map(job => [job.key, job])).values()];
}

export function summariseUploads(jobs: UploadJob[]): UploadSummary {
  const failed = jobs.filter(({status}) => status === 'failed');
  const sent = jobs.filter(({status}) => status === 'done');
  const busy = jobs.filter(job => !failed.includes(job) && !sent.includes(job));
  const byStep: UploadsByStep = {};
  const mark = (state: 'sending' | 'failed') => (job: UploadJob) => {
    byStep[stepOfUpload(job)] = state;
  };
  busy.forEach(mark('sending'));
  // One failed upload makes the whole step count as failed, even while others are being sent.
  failed.forEach(mark('failed'));
  return {jobs, busy, failed, sent, byStep};
}
