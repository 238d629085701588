import {useEffect} from 'react';
import {isSavingData} from '../../platform/Network';
import {preloadFaceDetection} from './visionBridge';

/**
 * Preloads the face detector while `isNeeded`, so that the member needn't wait for it on the next page. Does nothing if
 * she has told her browser to save data.
 */
export function usePreloadedFaceDetection(isNeeded: boolean) {
  useEffect(() => {
    if (!isNeeded || isSavingData()) return;
    const preparing = preloadFaceDetection();
    return () => void preparing.then(release => release());
  }, [isNeeded]);
}
