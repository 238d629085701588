import {useState} from 'react';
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
