import {useEffect, useMemo, useRef} from 'react';
import type {NewQueueJob, QueueJob} from '../../core/queue/jobQueue';
import {useEnqueue, useMyJobs} from '../../core/queue/useQueue';
import {useAgentStore} from './agentStore';
import {isAgentJob} from './jobs';
import {startAgentFollowUps} from './sentIncidents';
import {type AgentPostEntry, pickPost, postsOf} from './workflow';

const NO_JOBS: QueueJob[] = [];

/** The agent's own reports, newest first. */
export function useAgentJobs(): QueueJob[] {
  const jobs = useMyJobs();
  useEffect(startAgentFollowUps, []);
  return useMemo(() => jobs?.filter(isAgentJob) ?? NO_JOBS, [jobs]);
}

/** Something of hers waits on the phone, or was refused: she must find it, also without a posting. */
export const useHasUnsent = () => useAgentJobs().some(({status}) => status !== 'received');

/** One of them, as it stands now. */
export function useJob(jobs: readonly QueueJob[], jobId: string | null | undefined): QueueJob | null {
  return jobs.find(({id}) => id === jobId) ?? null;
}

/** The posting that agent mode shows, and for which a page reports that is opened now. */
export function useAgentPost(): AgentPostEntry | null {
  const {me, postingId, beside} = useAgentStore();
  return useMemo(() => pickPost(me, postingId, beside), [me, postingId, beside]);
}

/**
 * The posting with which a reporting page was opened, or the one that it was opened for. What is typed on the page
 * belongs to it, also when another election goes live meanwhile or the posting is taken back.
 */
export function useOpenedPost(postingId?: string): AgentPostEntry | null {
  const {me} = useAgentStore();
  const current = useAgentPost();
  const opened = useRef<AgentPostEntry | null>(null);
  const wanted = opened.current?.posting.id ?? postingId;
  const fresh = wanted ? postsOf(me).find(({posting}) => posting.id === wanted) : current;
  opened.current = fresh ?? opened.current;
  return opened.current;
}

/** Saves what is reported for a posting, which agent mode shows from then on. */
export function useReport(post: AgentPostEntry | null): (job: NewQueueJob) => Promise<string> {
  const save = useEnqueue();
  const choose = useAgentStore(store => store.choose);
  return job => {
    if (post) choose(post.posting.id);
    return save(job);
  };
}
