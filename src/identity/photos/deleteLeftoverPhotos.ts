import {deleteStoredCache} from '../../platform/Files';
import {filesOfChecks, useKYCStore} from '../kycStore';
import {dropPhotosExcept} from './identityPhotos';

const waitForStore = () =>
  new Promise<void>(resolve => {
    if (useKYCStore.persist.hasHydrated()) resolve();
    else useKYCStore.persist.onFinishHydration(() => resolve());
  });

/**
 * Deletes the photos left by the last run, except those of the member's check in progress. Photos taken since the start
 * stay.
 */
export async function deleteLeftoverPhotos(): Promise<void> {
  // Earlier versions of the app may have left photos in the stored cache.
  await deleteStoredCache();
  await waitForStore();
  await dropPhotosExcept(filesOfChecks());
}
