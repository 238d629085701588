import {useEffect, useState} from 'react';
import {now} from './clock';
import {useRefreshOnFocus} from './requests/useRefreshOnFocus';

const EVERY_MS = 30_000;

/**
 * Returns the time as `now()` has it, for pages that say how long is left or whether something has begun. It is updated
 * every 30 seconds, and as soon as the member looks at the page again.
 */
export function useClock(): number {
  const [time, setTime] = useState(now);
  // When the member returns after a few seconds, the page needn't render again for them.
  const update = () => setTime(shown => (Math.abs(now() - shown) < EVERY_MS / 2 ? shown : now()));
  useRefreshOnFocus(update, {everyMs: EVERY_MS});
  return time;
}

/**
 * Returns `Date.now()`, updated twice a second while `active`. For counting seconds from or to a moment that was also
 * taken from `Date.now()`.
 */
export function useDateNow(active: boolean) {
  const [time, setTime] = useState(Date.now);
  useEffect(() => {
    const tick = () => setTime(Date.now());
    tick();
    if (!active) return;
    const ticking = setInterval(tick, 500);
    return () => clearInterval(ticking);
  }, [active]);
  return time;
}
