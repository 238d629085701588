import {useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import type {IdempotencyKey} from '../../core/api/IdempotencyKey';
import {useActionFailure} from '../../core/requests/useActionFailure';

/**
 * Runs the actions of a page with a button on each row. Returns which rows are busy and how the last action failed.
 * After each action the page reloads, and a screen reader reads the `announcement`. `shown` is what an action changes
 * on the page: once it changes, the error of an action without a response disappears, because the action was done.
 */
export function useRowActions(shown: unknown, reload: () => Promise<void>) {
  const [busy, setBusy] = useState<string[]>([]);
  const {idempotencyKey, failure, setFailure} = useActionFailure(shown);
  const run = async (
    id: string,
    action: (id: string, key: IdempotencyKey) => Promise<unknown>,
    announcement: string,
  ) => {
    if (busy.includes(id)) return;
    setBusy(running => [...running, id]);
    setFailure(null);
    await action(id, idempotencyKey).then(
      () => AccessibilityInfo.announceForAccessibility(announcement),
      setFailure,
    );
    await reload();
    setBusy(running => running.filter(other => other !== id));
  };
  return {run, failure, isBusy: (id: string) => busy.includes(id)};
}
