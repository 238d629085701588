import {useCallback, useEffect, useState} from 'react';
import {askForCamera, type CameraAccess, findAccess, watchAccess} from './cameraAccess';
import type {CameraSide} from './openCamera';

/**
 * Returns whether a screen may use a camera. The member is asked automatically, once, as soon as `asksNow` is true.
 * `ask` asks again and returns whether the camera is allowed then.
 */
export function useCameraAccess(side: CameraSide, asksNow = true) {
  const [access, setAccess] = useState<CameraAccess>('checking');
  const [hasAsked, setHasAsked] = useState(false);
  const check = useCallback(() => findAccess(side).then(setAccess), [side]);

  useEffect(() => {
    check();
    return watchAccess(check, () => {
      // The browser has just asked the member, so this hook needn't.
      setHasAsked(true);
      check();
    });
  }, [check]);

  const ask = useCallback(async () => {
    const isAllowed = await askForCamera();
    await check();
    return isAllowed;
  }, [check]);

  const mustAsk = asksNow && access === 'askable' && !hasAsked;
  useEffect(() => {
    if (!mustAsk) return;
    setHasAsked(true);
    ask();
  }, [mustAsk, ask]);
  return {access, ask};
}
