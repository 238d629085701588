import {useEffect, useRef, useState} from 'react';

/**
 * Sends a screen's requests, one at a time: `busy` while one is under way, then `failure` if it failed. A response that
 * comes after `cancel`, or after the screen has closed, is ignored. What must happen in any case, such as signing out
 * after an account was deleted, belongs in `request` itself.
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
    // The second tap of a double tap can come before the button has re-rendered as busy.
    if (underWay.current) return;
    const thisRequest = {};
    underWay.current = thisRequest;
    setBusy(true);
    setFailure(null);
    try {
      const answer = await request();
      if (underWay.current === thisRequest) onAnswer?.(answer);
    } catch (error) {
      if (underWay.current !== thisRequest) return;
      setFailure(error);
      onFailure?.(error);
    } finally {
      if (underWay.current === thisRequest) {
        underWay.current = null;
        setBusy(false);
      }
    }
  }

  const clearFailure = () => setFailure(null);
  const cancel = () => {
    underWay.current = null;
    setBusy(false);
    setFailure(null);
  };
  return {busy, failure, clearFailure, send, cancel};
}
