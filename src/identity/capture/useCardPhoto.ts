import {type RefObject, useState} from 'react';
import {useRequest} from '../../core/requests/useRequest';
import type {CameraHandle} from '../../platform/camera';
import {dropPhoto, keepPhoto, preparedPhoto} from '../photos/identityPhotos';

/**
 * Takes photos, one at a time, and keeps them in `photoFolder`. A photo that arrives after `cancel`, or after the page
 * was closed, is deleted: nobody would use it.
 */
export function useCardPhoto(cameraRef: RefObject<CameraHandle | null>, photoFolder: string) {
  const {failure, send, cancel} = useRequest();
  const [attempt, setAttempt] = useState(0);
  const startNewAttempt = () => setAttempt(count => count + 1);

  const take = async (onTaken: (photo: string) => void) => {
    const camera = cameraRef.current;
    // The camera may be gone at the last moment, for example because of a phone call.
    if (!camera) return startNewAttempt();
    let unusedPhoto: string | null = null;
    await send(
      async () => {
        unusedPhoto = await keepPhoto(photoFolder, (await camera.takePhoto()).path);
        return unusedPhoto;
      },
      photo => {
        unusedPhoto = null;
        void preparedPhoto(photo);
        onTaken(photo);
      },
      startNewAttempt,
    );
    if (unusedPhoto) dropPhoto(unusedPhoto);
  };

  return {
    /** Changes when the camera has to look for the card again. */
    attempt,
    /** The error, if the last photo couldn't be taken. */
    failure,
    take,
    cancel: () => {
      cancel();
      startNewAttempt();
    },
  };
}
