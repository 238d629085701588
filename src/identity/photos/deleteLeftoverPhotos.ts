import {unsentFilesOfChecks, useKYCStore} from '../kycStore';
import {dropPhotosExcept} from './identityPhotos';

const waitForStore = () =>
  new Promise<void>(resolve => {
    if (useKYCStore.persist.hasHydrated()) resolve();
    else useKYCStore.persist.onFinishHydration(() => resolve());
  });

/**
 * Runs once at each start: deletes the photos left by the last run, except those that the server doesn't have yet.
 * Otherwise, a verified member's card and face would stay on her phone until she opens the identity page again.
 */
export async function deleteLeftoverPhotos(): Promise<void> {
  await waitForStore();
  await dropPhotosExcept(unsentFilesOfChecks());
}
