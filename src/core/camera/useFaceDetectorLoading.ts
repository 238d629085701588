import {useSyncExternalStore} from 'react';
import {useT} from '../../i18n';
import {faceEngine} from '../../platform/vision/faceEngine';
import './texts';

/** Returns how much of the face detector is still to be loaded, as a text for the member. Null once it has loaded. */
export function useFaceDetectorLoading(): string | null {
  const {t} = useT();
  const {status, bytesLeft} = useSyncExternalStore(faceEngine.subscribe, faceEngine.get);
  if (!bytesLeft) return null;
  const left = Math.max(0.1, bytesLeft / 1e6).toFixed(1);
  return t(status === 'retrying' ? 'liveness.loading.retry' : 'liveness.loading', {left});
}
