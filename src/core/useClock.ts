import {useEffect, useState} from 'react';
import {now} from './clock';

const EVERY_MS = 30_000;

/** The one clock's time, for what a page says of it: how long is left, whether something has begun. */
export function useClock(): number {
  const [time, setTime] = useState(now);
  useEffect(() => {
    const timer = setInterval(() => setTime(now()), EVERY_MS);
    return () => clearInterval(timer);
  }, []);
  return time;
}
