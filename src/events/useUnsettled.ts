import {useState} from 'react';
import {isUnanswered} from '../core/api/askOnce';

/**
 * How an action on this page has failed. After a lost answer that is said only until the page has been read anew:
 * then it shows what holds, and "try again" would mean the next button.
 */
export function useUnsettled(shown: unknown) {
  const [failed, setFailed] = useState<{failure: unknown; shown: unknown} | null>(null);
  const isSettled = failed !== null && isUnanswered(failed.failure) && failed.shown !== shown;
  return {
    failure: isSettled ? null : (failed?.failure ?? null),
    setFailure: (failure: unknown) => setFailed(failure == null ? null : {failure, shown}),
  };
}
