import {useCallback, useRef, useState} from 'react';

/** Tells when the server has left so many frame checks in a row without an answer that a photo by hand is due. */
export function useLiveCheckWatch(limit = 8) {
  const failures = useRef(0);
  const [down, setDown] = useState(false);
  const report = useCallback(
    (ok: boolean) => {
      failures.current = ok ? 0 : failures.current + 1;
      if (ok) setDown(false);
      else if (failures.current >= limit) setDown(true);
    },
    [limit],
  );
  const reset = useCallback(() => report(true), [report]);
  return {down, report, reset};
}
