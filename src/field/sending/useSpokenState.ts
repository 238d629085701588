import {useEffect, useRef} from 'react';
import {AccessibilityInfo} from 'react-native';
import type {QueueJob} from '../../core/queue/jobQueue';

/** Announces what has become of a report: saved, arrived or refused, each once however often sending is tried. */
export function useSpokenState(job: QueueJob | null, words: string) {
  const said = useRef('');
  const state = job && job.status !== 'sending' ? `${job.id} ${words}` : said.current;
  useEffect(() => {
    if (state === said.current) return;
    said.current = state;
    AccessibilityInfo.announceForAccessibility(words);
  }, [state, words]);
}
