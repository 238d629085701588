import {useEffect, useEffectEvent, useState} from 'react';
import {useNow} from '../core/useClock';

/**
 * Counts the seconds down to 0, then calls `onOver`. Goes by the clock, because timers stop while the tablet sleeps.
 */
export function useCountdown(seconds: number, onOver: () => void): number {
  const [endsAt] = useState(() => Date.now() + seconds * 1000);
  const left = Math.max(0, Math.ceil((endsAt - useNow(true)) / 1000));
  const over = useEffectEvent(onOver);
  useEffect(() => {
    if (left === 0) over();
  }, [left]);
  return left;
}
