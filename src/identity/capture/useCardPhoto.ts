import {type RefObject, useEffect, useRef, useState} from 'react';
import {discardSnapshot} from '../../core/camera/visionBridge';
import type {CameraHandle} from '../../platform/camera';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';

/**
 * Takes photos, one at a time, and keeps them in `photoFolder`. A photo that arrives after `cancel`, or after the page
 * was closed, is deleted: nobody would use it.
 */
export function useCardPhoto(cameraRef: RefObject<CameraHandle | null>, photoFolder: string) {
  const [failure, setFailure] = useState<unknown>(null);
  // Each cancelled or failed photo starts a new attempt. A photo from an earlier attempt is deleted when it arrives.
  const [attempt, setAttempt] = useState(0);
  const newestAttempt = useRef(0);
  /** The attempt whose photo is being taken. */
  const runningAttempt = useRef<number | null>(null);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const startNewAttempt = () => {
    newestAttempt.current += 1;
    setAttempt(newestAttempt.current);
  };

  const take = async (onTaken: (photo: string) => void) => {
    const camera = cameraRef.current;
    const ownAttempt = newestAttempt.current;
    const isTooLate = () => ownAttempt !== newestAttempt.current || !isOpen.current;
    if (runningAttempt.current === ownAttempt) return;
    // The camera may be gone at the last moment, for example because of a phone call.
    if (!camera) return startNewAttempt();
    runningAttempt.current = ownAttempt;
    try {
      const {path} = await camera.takePhoto();
      if (isTooLate()) return discardSnapshot(path);
      const photo = await keepPhoto(photoFolder, path);
      if (isTooLate()) return dropPhoto(photo);
      void preparedPhoto(photo);
      setFailure(null);
      onTaken(photo);
    } catch (error) {
      if (isTooLate()) return;
      startNewAttempt();
      setFailure(error);
    } finally {
      if (runningAttempt.current === ownAttempt) runningAttempt.current = null;
    }
  };

  return {
    /** Changes when the camera has to look for the card again. */
    attempt,
    /** The error, if the last photo couldn't be taken. */
    failure,
    take,
    cancel: () => {
      startNewAttempt();
      setFailure(null);
    },
  };
}
