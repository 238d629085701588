import {useEffect, useState} from 'react';

/** Longer than anything that the camera sees takes, or a pass at a door. */
const PUT_DOWN_AFTER_MS = 300_000;

/**
 * Keeps the screen from going dark while something is looked at that nobody touches: a camera's preview, or a pass held
 * up to be scanned. Browsers end this whenever the page is hidden, so it's asked for again at each return. A phone that
 * has been put down goes dark as usual. Gives whether somebody still has it in hand.
 */
export function useScreenOn(isWanted = true): boolean {
  const isPutDown = useIsPutDown(isWanted);
  useEffect(() => {
    if (!isWanted || isPutDown || !navigator.wakeLock) return;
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
  }, [isWanted, isPutDown]);
  return !isPutDown;
}

/** Nobody has touched or woken the phone for so long that it must be lying somewhere. */
function useIsPutDown(isWatched: boolean): boolean {
  const [isPutDown, setIsPutDown] = useState(false);
  useEffect(() => {
    if (!isWatched) return;
    let timer: ReturnType<typeof setTimeout>;
    let isDown = false;
    const putDown = (isSo: boolean) => {
      isDown = isSo;
      setIsPutDown(isSo);
    };
    const noteHand = (sign?: Event) => {
      // A message that tells of it takes the focus.
      if (isDown && sign?.type === 'focusin') return;
      clearTimeout(timer);
      putDown(false);
      timer = setTimeout(putDown, PUT_DOWN_AFTER_MS, true);
    };
    noteHand();
    // Screen readers press by a click alone. A key that is still down would press what the focus comes back to.
    const signs = ['pointerdown', 'click', 'keyup', 'focusin', 'visibilitychange'];
    for (const sign of signs) document.addEventListener(sign, noteHand, true);
    return () => {
      clearTimeout(timer);
      setIsPutDown(false);
      for (const sign of signs) document.removeEventListener(sign, noteHand, true);
    };
  }, [isWatched]);
  return isPutDown;
}
