import {useEffect, useState} from 'react';

/** A phone that nobody has touched for this long was put down. Using the camera or showing a pass takes less time. */
const PUT_DOWN_AFTER_MS = 300_000;

/**
 * Keeps the screen on while the member looks at something without touching it: a camera's preview, or a pass that is
 * being scanned. Browsers end this whenever the page is hidden, so it's requested again each time the page is shown.
 * Returns false once the phone seems to have been put down; its screen then goes dark as usual.
 */
export function useScreenOn(isWanted = true): boolean {
  const isPutDown = useIsPutDown(isWanted);
  useEffect(() => {
    if (!isWanted || isPutDown || !navigator.wakeLock) return;
    let isOver = false;
    let lock: WakeLockSentinel | null = null;
    const ask = async () => {
      if (document.visibilityState !== 'visible') return;
      // A phone that is saving its battery may refuse.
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
  }, [isWanted, isPutDown]);
  return !isPutDown;
}

/** Returns true when nobody has touched or woken the phone for so long that it must have been put down. */
function useIsPutDown(isWatched: boolean): boolean {
  const [isPutDown, setIsPutDown] = useState(false);
  useEffect(() => {
    if (!isWatched) return setIsPutDown(false);
    let timer: ReturnType<typeof setTimeout>;
    const noteUse = () => {
      clearTimeout(timer);
      setIsPutDown(false);
      timer = setTimeout(setIsPutDown, PUT_DOWN_AFTER_MS, true);
    };
    if (!isPutDown) noteUse();
    // Screen readers send only `click`. With `keydown`, the message that the camera is off would close too early: the
    // same key would also press the button that gets the focus back.
    const eventNames = ['pointerdown', 'click', 'keyup', 'visibilitychange'];
    // The message that the camera is off takes the focus, but nobody has touched the phone.
    if (!isPutDown) eventNames.push('focusin');
    for (const name of eventNames) document.addEventListener(name, noteUse, true);
    return () => {
      clearTimeout(timer);
      for (const name of eventNames) document.removeEventListener(name, noteUse, true);
    };
  }, [isWatched, isPutDown]);
  return isPutDown;
}
