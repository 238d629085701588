import {useEffect, useState} from 'react';
import {useInView} from './asking/useInView';
import {now} from './clock';

const EVERY_MS = 30_000;

/**
 * The one clock's time, for what a page says of it: how long is left, whether something has begun. It stands still while
 * the phone sleeps, and goes right as soon as she looks again.
 */
export function useClock(): number {
  const [time, setTime] = useState(now);
  useInView(() => setTime(now()), {everyMs: EVERY_MS});
  return time;
}

/**
 * The phone's own time, which moves on while something on the screen counts seconds from or to a moment that the phone
 * noted.
 */
export function useNow(active: boolean) {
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
