import {sweepCache} from '../../platform/Files';
import {filesOfChecks, useKYCStore} from '../kycStore';
import {dropLeftPhotos} from './identityPhotos';

const hasBeenRead = () =>
  new Promise<void>(resolve => {
    if (useKYCStore.persist.hasHydrated()) resolve();
    else useKYCStore.persist.onFinishHydration(() => resolve());
  });

/** Once a start: of the photos that the last run has left, only those of the member's check in progress stay. */
export async function tidyPhotos(): Promise<void> {
  // A photo lies there for the moment between the camera and its owner.
  await sweepCache();
  await hasBeenRead();
  await dropLeftPhotos(filesOfChecks());
}
