import {useCallback, useMemo, useState, useSyncExternalStore} from 'react';
import {useAuthStore} from '../session/session';
import {whoseWork} from '../session/WorkOwner';
import {enqueue, listJobsIn, listJobsOf, type NewQueueJob, type QueueJob, startQueue} from './jobQueue';
import {hasBeenRead} from './queueStorage';
import {addListListener, heldEntries} from './storedQueue';

function listen(listener: () => void) {
  const stopListening = addListListener(listener);
  void startQueue();
  return stopListening;
}

const entriesOnceRead = () => (hasBeenRead() ? heldEntries() : null);

/** The signed-in member's jobs, newest first; null until those saved on the phone have been read. */
export function useMyJobs(kind?: string): QueueJob[] | null {
  const memberId = useAuthStore(({user}) => user?.id ?? null);
  const entries = useSyncExternalStore(listen, entriesOnceRead);
  return useMemo(() => entries && listJobsOf(memberId, entries, kind), [entries, memberId, kind]);
}

/** For a phone that several officers share: everybody's jobs, newest first; null until they have been read. */
export function usePhoneJobs(kind?: string): QueueJob[] | null {
  const entries = useSyncExternalStore(listen, entriesOnceRead);
  return useMemo(() => entries && listJobsIn(entries, kind), [entries, kind]);
}

/** `enqueue` for a screen. What is saved with it belongs to the member who opened the screen. */
export function useEnqueue(): (job: NewQueueJob) => Promise<string> {
  const [owner] = useState(whoseWork);
  return useCallback(job => enqueue(job, owner), [owner]);
}
