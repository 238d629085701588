import {filesOfChecks, useKYCStore} from '../kycStore';
import {dropPhotosExcept} from './identityPhotos';

const waitForStore = () =>
  new Promise<void>(resolve => {
    if (useKYCStore.persist.hasHydrated()) resolve();
    else useKYCStore.persist.onFinishHydration(() => resolve());
  });

/**
 * Runs once at each start: deletes the photos left by the last run, except those of the member's check in
 * progress.
 */
export async function deleteLeftoverPhotos(): Promise<void> {
  await waitForStore();
  await dropPhotosExcept(filesOfChecks());
}
