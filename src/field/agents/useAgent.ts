import {useEffect, useMemo, useRef} from 'react';
import type {NewQueueJob, QueueJob} from '../../core/queue/jobQueue';
import {useEnqueue, useMyJobs} from '../../core/queue/useQueue';
import {discardReplaced} from '../sending/discardReplaced';
import {useAgentStore} from './agentStore';
import {isAgentJob, isSameReport} from './jobs';
import {rememberSentIncidents} from './sentIncidents';
import {type AgentPostEntry, pickPost, postsOf} from './workflow';

const NO_JOBS: QueueJob[] = [];

/** Returns the agent's own reports, newest first. */
export function useAgentJobs(): QueueJob[] {
  const jobs = useMyJobs();
  useEffect(rememberSentIncidents, []);
  return useMemo(() => jobs?.filter(isAgentJob) ?? NO_JOBS, [jobs]);
}

/** Whether any report is still waiting or was refused. The agent must find it even without a posting. */
export const useHasUnsent = () => useAgentJobs().some(({status}) => status !== 'received');

/** Returns the current state of one job. */
export function useJob(jobs: readonly QueueJob[], jobId: string | null | undefined): QueueJob | null {
  return jobs.find(({id}) => id === jobId) ?? null;
}

/** Returns the posting that agent mode shows. A report page that is opened now reports for it. */
export function useAgentPost(): AgentPostEntry | null {
  const me = useAgentStore(store => store.me);
  const postingId = useAgentStore(store => store.postingId);
  const firstWhenChosen = useAgentStore(store => store.firstWhenChosen);
  return useMemo(() => pickPost(me, postingId, firstWhenChosen), [me, postingId, firstWhenChosen]);
}

/**
 * Returns the posting that a report page was opened for. It stays the same even if another election goes live or the
 * posting is withdrawn, since what the agent has typed belongs to it.
 */
export function useOpenedPost(postingId?: string): AgentPostEntry | null {
  const me = useAgentStore(store => store.me);
  const current = useAgentPost();
  const opened = useRef<AgentPostEntry | null>(null);
  const openedId = opened.current?.posting.id ?? postingId;
  const loaded = openedId ? postsOf(me).find(({posting}) => posting.id === openedId) : current;
  opened.current = loaded ?? opened.current;
  return opened.current;
}

/** Returns a function that queues a report for a posting, which agent mode shows from then on. */
export function useReport(post: AgentPostEntry | null): (job: NewQueueJob) => Promise<string> {
  const save = useEnqueue();
  const choose = useAgentStore(store => store.choose);
  return async job => {
    if (post) choose(post.posting.id);
    const id = await save(job);
    discardReplaced(id, refused => isSameReport(job, refused));
    return id;
  };
}
