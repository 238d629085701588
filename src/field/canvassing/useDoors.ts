import {useMemo} from 'react';
import {useMyJobs} from '../../core/queue/useQueue';
import {useCanvassStore} from './canvassStore';
import {doorWithKnocks, withDistinctNames} from './doorRules';
import {CANVASS_JOB, localKnocks} from './knocks';

/** Returns the member's knocks, newest first; none until the phone's storage has been read. */
export const useCanvassJobs = () => useMyJobs(CANVASS_JOB) ?? [];

/** Returns a list's doors, updated with the knocks that are still on the phone. */
export function useDoors(listId: string) {
  const pkg = useCanvassStore(canvass => canvass.lists[listId]?.pkg);
  const jobs = useMyJobs(CANVASS_JOB);
  return useMemo(() => {
    const knocks = localKnocks(jobs ?? [], listId);
    return withDistinctNames(pkg?.doors ?? []).map(door => doorWithKnocks(door, knocks));
  }, [pkg, jobs, listId]);
}
