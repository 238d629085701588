import {useEffect, useRef, useState} from 'react';
import {isUnanswered} from '../api/ApiError';
import {useIdempotencyKey} from './useIdempotencyKey';

/**
 * Holds the error of a button that does something else once the server has acted, such as "I'm going", which becomes
 * "Cancel my reply". `shown` is the data that the page shows. If it changes after a lost response, the action was done
 * after all, and "try again" would now do something else: the error disappears, and the idempotency key ends. While the
 * page can't be read, `shown` is undefined, which doesn't count as a change.
 */
export function useActionFailure(shown: unknown) {
  const [failed, setFailed] = useState<{failure: unknown; before: string} | null>(null);
  const latest = useRef('');
  latest.current = JSON.stringify(shown) ?? latest.current;
  const shownNow = latest.current;
  const idempotencyKey = useIdempotencyKey();
  useEffect(() => (shownNow ? () => idempotencyKey.end() : undefined), [idempotencyKey, shownNow]);
  const isSettled =
    failed !== null && isUnanswered(failed.failure) && failed.before !== '' && failed.before !== shownNow;
  return {
    idempotencyKey,
    failure: isSettled ? null : (failed?.failure ?? null),
    setFailure: (failure: unknown) => setFailed(failure == null ? null : {failure, before: shownNow}),
  };
}
