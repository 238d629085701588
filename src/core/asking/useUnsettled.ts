import {useEffect, useRef, useState} from 'react';
import {isUnanswered} from '../api/ApiError';
import {useFormKey} from './useFormKey';

/**
 * How an action on this page has failed. After a lost answer that is said until the page shows something else: then
 * it was done after all, and "try again" would mean the next button. So does the key of `form` then end. `shown` is
 * undefined while the page hasn't been read, which tells nothing of an action.
 */
export function useUnsettled(shown: unknown) {
  const [failed, setFailed] = useState<{failure: unknown; before: string} | null>(null);
  const latest = useRef('');
  latest.current = JSON.stringify(shown) ?? latest.current;
  const now = latest.current;
  const form = useFormKey();
  useEffect(() => (now ? () => form.end() : undefined), [form, now]);
  const isSettled =
    failed !== null && isUnanswered(failed.failure) && failed.before !== '' && failed.before !== now;
  return {
    form,
    failure: isSettled ? null : (failed?.failure ?? null),
    setFailure: (failure: unknown) => setFailed(failure == null ? null : {failure, before: now}),
  };
}
