import {useEffect, useRef} from 'react';
import {AccessibilityInfo} from 'react-native';
import type {QueueJob} from '../../core/queue/jobQueue';

/** Announces that a report is saved, has arrived or was refused: each only once, however often the queue retries. */
export function useAnnouncedState(job: QueueJob | null, words: string) {
  const announced = useRef('');
  const state = job && job.status !== 'sending' ? `${job.id} ${words}` : announced.current;
  useEffect(() => {
    if (state === announced.current) return;
    announced.current = state;
    AccessibilityInfo.announceForAccessibility(words);
  }, [state, words]);
}
