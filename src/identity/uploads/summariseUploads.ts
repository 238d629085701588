import {isOfSession, type UploadJob} from './uploadQueue';

export interface SessionUploadSummary {
  total: number;
  sent: number;
  pending: number;
  failed: UploadJob[];
}

/** How far the uploads of one verification session have come; of each thing only the latest counts. */
export function summariseUploads(jobs: UploadJob[], sessionId: string | null): SessionUploadSummary {
  const ofSession = sessionId ? jobs.filter(job => isOfSession(job, sessionId)) : [];
  const latest = [...new Map(ofSession.map(job => [job.key, job])).values()];
  const sent = latest.filter(({status}) => status === 'done').length;
  const failed = latest.filter(({status}) => status === 'failed');
  return {total: latest.length, sent, pending: latest.length - sent - failed.length, failed};
}
