import {useEffect} from 'react';
import {canPreload} from '../../platform/Network';
import {preloadFaceDetection} from './visionBridge';

/**
 * Preloads the face detector while `isNeeded`, so that the member needn't wait for it on the next page. Does nothing if
 * she has told her browser to save data, or on a weak connection, where the servers' answers would wait behind it.
 */
export function usePreloadedFaceDetection(isNeeded: boolean) {
  useEffect(() => {
    if (!isNeeded || !canPreload()) return;
    const preparing = preloadFaceDetection();
    return () => void preparing.then(release => release());
  }, [isNeeded]);
}
