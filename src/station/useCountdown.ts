import {useEffect, useEffectEvent, useState} from 'react';
import {useDateNow} from '../core/useClock';

/**
 * Counts the seconds down to 0, then calls `onEnd`. Goes by the clock, because timers stop while the tablet sleeps.
 */
export function useCountdown(seconds: number, onEnd: () => void): number {
  const [endsAt] = useState(() => Date.now() + seconds * 1000);
  const secondsLeft = Math.max(0, Math.ceil((endsAt - useDateNow(true)) / 1000));
  const end = useEffectEvent(onEnd);
  useEffect(() => {
    if (secondsLeft === 0) end();
  }, [secondsLeft]);
  return secondsLeft;
}
