import {useCallback, useRef, useState} from 'react';
import {pauseAfterFailures} from '../../platform/backoff';

/**
 * `down` is true once the server has left `limit` frame checks in a row unanswered: the member should then take the
 * photo herself. `report` returns how long to wait, at least, before the next check.
 */
export function useLiveCheckWatch(limit = 8) {
  const failures = useRef(0);
  const [down, setDown] = useState(false);
  const report = useCallback(
    (ok: boolean) => {
      failures.current = ok ? 0 : failures.current + 1;
      if (ok) setDown(false);
      else if (failures.current >= limit) setDown(true);
      return pauseAfterFailures(failures.current - limit);
    },
    [limit],
  );
  return {down, report};
}
