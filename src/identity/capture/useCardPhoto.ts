import {type RefObject, useEffect, useRef, useState} from 'react';
import {discardSnapshot} from '../../core/camera/visionBridge';
import type {CameraHandle} from '../../platform/camera';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';

/**
 * Takes photos for a check, one at a time. A photo that arrives after `cancel`, or after the page was closed, is
 * deleted: nobody would use it.
 */
export function useCardPhoto(cameraRef: RefObject<CameraHandle | null>, photoFolder: string) {
  const [failure, setFailure] = useState<unknown>(null);
  // Each cancelled and each failed photo starts a new run. A photo from an earlier run is deleted when it arrives.
  const [run, setRun] = useState(0);
  const newestRun = useRef(0);
  /** The run whose photo is being taken. */
  const taking = useRef<number | null>(null);
  const isOpen = useRef(true);
  useEffect(() => {
    isOpen.current = true;
    return () => {
      isOpen.current = false;
    };
  }, []);

  const startNewRun = () => {
    newestRun.current += 1;
    setRun(newestRun.current);
  };

  const take = async (onTaken: (photo: string) => void) => {
    const camera = cameraRef.current;
    const ownRun = newestRun.current;
    const isTooLate = () => ownRun !== newestRun.current || !isOpen.current;
    if (taking.current === ownRun) return;
    // The camera may be gone at the last moment, for example because of a phone call.
    if (!camera) return startNewRun();
    taking.current = ownRun;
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
      startNewRun();
      setFailure(error);
    } finally {
      if (taking.current === ownRun) taking.current = null;
    }
  };

  return {
    /** Changes when the camera has to look for the card again. */
    run,
    /** The error, if the last photo couldn't be taken. */
    failure,
    take,
    cancel: () => {
      startNewRun();
      setFailure(null);
    },
  };
}
