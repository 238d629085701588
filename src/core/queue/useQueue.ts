import {useCallback, useMemo, useState, useSyncExternalStore} from 'react';
import {isStoredOnPhone} from '../../platform/Files';
import {useAuthStore} from '../session/session';
import {currentOwner} from '../session/WorkOwner';
import {enqueue, listJobsIn, listJobsOf, type NewQueueJob, type QueueJob, startQueue} from './jobQueue';
import type {QueueEntry} from './QueueJob';
import {isStored} from './queueStorage';
import {addListListener, allEntries, entriesOnceLoaded} from './storedQueue';

function listen(listener: () => void) {
  const stopListening = addListListener(listener);
  void startQueue();
  return stopListening;
}

/** The signed-in member's jobs, newest first; null until those saved on the phone have been read. */
export function useMyJobs(kind?: string): QueueJob[] | null {
  const memberId = useAuthStore(({user}) => user?.id ?? null);
  const entries = useSyncExternalStore(listen, entriesOnceLoaded);
  return useMemo(() => entries && listJobsOf(memberId, entries, kind), [entries, memberId, kind]);
}

/** For a phone that several officers share: everybody's jobs, newest first; null until they have been read. */
export function usePhoneJobs(kind?: string): QueueJob[] | null {
  const entries = useSyncExternalStore(listen, entriesOnceLoaded);
  return useMemo(() => entries && listJobsIn(entries, kind), [entries, kind]);
}

/** True while unsent work of the signed-in member is only in memory, on a full phone: closing the app would lose it. */
export function useHasUnstoredWork(): boolean {
  const memberId = useAuthStore(({user}) => user?.id ?? null);
  const isLostWithApp = ({job, userId}: QueueEntry) =>
    userId === memberId &&
    job.status !== 'received' &&
    !job.rejected &&
    !(isStored(job.id) && job.files.every(({uri}) => isStoredOnPhone(uri)));
  return useSyncExternalStore(listen, () => allEntries().some(isLostWithApp));
}

/** `enqueue` for a screen. What is saved with it belongs to the member who opened the screen. */
export function useEnqueue(): (job: NewQueueJob) => Promise<string> {
  const [owner] = useState(currentOwner);
  return useCallback(job => enqueue(job, owner), [owner]);
}
