import {useCallback, useEffect, useRef, useState} from 'react';
import {AppState} from 'react-native';

/**
 * Tells whether the member may have walked away: nobody has touched the page for a while, or the tablet has slept.
 * `noteTouch` must be called for each touch.
 */
export function useIdle(seconds: number, isWatched: boolean) {
  const [isIdle, setIsIdle] = useState(false);
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  const noteTouch = useCallback(() => {
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setIsIdle(true), seconds * 1000);
  }, [seconds]);
  const resume = useCallback(() => {
    setIsIdle(false);
    noteTouch();
  }, [noteTouch]);

  useEffect(() => {
    if (!isWatched) return;
    resume();
    const stateListener = AppState.addEventListener('change', state => state !== 'active' && setIsIdle(true));
    return () => {
      clearTimeout(timer.current);
      stateListener.remove();
    };
  }, [isWatched, resume]);
  return {isIdle: isWatched && isIdle, noteTouch, resume};
}
