import {useEffect} from 'react';

/**
 * Keeps the screen from going dark while something is looked at that nobody touches: a camera's preview, or a pass held
 * up to be scanned. Browsers end this whenever the page is hidden, so it's asked for again at each return.
 */
export function useScreenOn(isWanted = true): void {
  useEffect(() => {
    if (!isWanted || !navigator.wakeLock) return;
    let isOver = false;
    let lock: WakeLockSentinel | null = null;
    const ask = async () => {
      if (document.visibilityState !== 'visible') return;
      // A phone that saves its battery may refuse.
      const given = await navigator.wakeLock.request('screen').catch(() => null);
      if (isOver) return given?.release();
      lock = given;
    };
    ask();
    document.addEventListener('visibilitychange', ask);
    return () => {
      isOver = true;
      document.removeEventListener('visibilitychange', ask);
      lock?.release();
    };
  }, [isWanted]);
}
