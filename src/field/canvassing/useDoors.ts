import {useMemo} from 'react';
import {useMyJobs} from '../../core/queue/useQueue';
import {useCanvassStore} from './canvassStore';
import {withDistinctNames, withLocal} from './doorRules';
import {CANVASS_JOB, localMarks} from './knocks';

/** Returns the member's knocks, newest first; none until the phone's storage has been read. */
export const useCanvassJobs = () => useMyJobs(CANVASS_JOB) ?? [];

/** Returns a list's doors, updated with the knocks that are still on the phone. */
export function useDoors(listId: string) {
  const saved = useCanvassStore(canvass => canvass.lists[listId]);
  const jobs = useMyJobs(CANVASS_JOB);
  return useMemo(() => {
    const marks = localMarks(jobs ?? [], listId);
    return withDistinctNames(saved?.pkg.doors ?? []).map(door => withLocal(door, marks));
  }, [saved, jobs, listId]);
}
