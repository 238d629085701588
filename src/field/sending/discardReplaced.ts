import {discardJob, listMyJobs, type QueueJob} from '../../core/queue/jobQueue';

/**
 * Deletes the refused reports that a new one replaces, with the photos or figures that belong to them. Otherwise, home
 * would go on saying "1 refused" after the correction has arrived.
 */
export function discardReplaced(newId: string, isReplaced: (refused: QueueJob) => boolean) {
  const jobs = listMyJobs();
  // Another member may have signed in while the new report was saved.
  if (!jobs.some(({id}) => id === newId)) return;
  const refused = jobs.filter(({id, rejected}) => rejected && id !== newId);
  const replacedIds = refused.filter(isReplaced).map(({id}) => id);
  for (const {id, after} of refused) {
    if (replacedIds.includes(id) || (after && replacedIds.includes(after.jobId))) void discardJob(id);
  }
}
