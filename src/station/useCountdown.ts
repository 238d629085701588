import {useEffect, useEffectEvent, useState} from 'react';

/** Counts the seconds down to 0, and then it's over. Goes by the clock: a tablet that sleeps runs no timers. */
export function useCountdown(seconds: number, onOver: () => void): number {
  const [endsAt] = useState(() => Date.now() + seconds * 1000);
  const [left, setLeft] = useState(seconds);
  useEffect(() => {
    const count = () => setLeft(Math.max(0, Math.round((endsAt - Date.now()) / 1000)));
    const timer = setInterval(count, 1000);
    return () => clearInterval(timer);
  }, [endsAt]);
  const over = useEffectEvent(onOver);
  useEffect(() => {
    if (left === 0) over();
  }, [left]);
  return left;
}
