import {useMemo} from 'react';
import {useMyJobs} from '../../core/queue/useQueue';
import {useCanvassStore} from './canvassStore';
import {toldApart, withLocal} from './doorRules';
import {CANVASS_JOB, localMarks} from './knocks';

/** The member's knocks, newest first; none before those saved on the phone have been read. */
export const useCanvassJobs = () => useMyJobs(CANVASS_JOB) ?? [];

/** A list's doors with the knocks that the phone still has laid over them. */
export function useDoors(listId: string) {
  const saved = useCanvassStore(canvass => canvass.lists[listId]);
  const jobs = useMyJobs(CANVASS_JOB);
  return useMemo(() => {
    const marks = localMarks(jobs ?? [], listId);
    return toldApart(saved?.pkg.doors ?? []).map(door => withLocal(door, marks));
  }, [saved, jobs, listId]);
}
