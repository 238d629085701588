import {useEffect, useRef, useState} from 'react';

/**
 * What a screen asks of the server, one request at a time: whether it is on its way and, if so, how it failed.
 * An answer that comes after `forget`, or after the screen has closed, changes nothing on it. What has to
 * happen all the same, such as signing out after a deletion, belongs into the request itself.
 */
export function useRequest() {
  const [busy, setBusy] = useState(false);
  const [failure, setFailure] = useState<unknown>(null);
  const underWay = useRef<object | null>(null);

  useEffect(
    () => () => {
      underWay.current = null;
    },
    [],
  );

  async function send<Answer>(
    request: () => Promise<Answer>,
    onAnswer?: (answer: Answer) => void,
    onFailure?: (failure: unknown) => void,
  ) {
    // A second tap comes before the button has been drawn as busy.
    if (underWay.current) return;
    const own = {};
    underWay.current = own;
    setBusy(true);
    setFailure(null);
    try {
      const answer = await request();
      if (underWay.current === own) onAnswer?.(answer);
    } catch (reason) {
      if (underWay.current !== own) return;
      setFailure(reason);
      onFailure?.(reason);
    } finally {
      if (underWay.current === own) {
        underWay.current = null;
        setBusy(false);
      }
    }
  }

  const clearFailure = () => setFailure(null);
  const forget = () => {
    underWay.current = null;
    setBusy(false);
    setFailure(null);
  };
  return {busy, failure, clearFailure, send, forget};
}
