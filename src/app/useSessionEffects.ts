import {useEffect, useRef} from 'react';
import {AppState} from 'react-native';
import {adoptProfileLanguage} from '../core/session/profileLanguage';
import {useAuthStore} from '../core/session/session';
import {forgetAllAnswers} from '../core/storage/cachedAnswers';
import {isSecureItemMissing} from '../core/storage/secureStorage';
import {IDENTITY_FOLDER} from '../identity/photos/identityFolder';
import {clearCache, deleteStoredCache, listFolder} from '../platform/Files';
import {sendHeartbeat, startSignedInTasks} from './startUp';

/** After a sign-out no gift is under way any more, so this deletes the stored one. */
const deleteStoredGift = () =>
  import('../giving/giftUnderWay').then(gift => gift.syncStoredGift()).catch(() => {});

const deleteIdentityCheck = () =>
  Promise.all([
    import('../identity/kycStore').then(({useKYCStore}) => useKYCStore.getState().reset()),
    import('../identity/photos/identityPhotos').then(({dropAllPhotos}) => dropAllPhotos()),
  ]).catch(() => {});
const deleteLeftoverPhotos = async () => {
  // Earlier versions of the app may have left photos in the stored cache.
  await deleteStoredCache();
  // Most phones have no photos. On a weak connection, the code that deletes them would delay the response to the sign-in.
  if (!(await listFolder(IDENTITY_FOLDER)).length) return;
  const photos = await import('../identity/photos/deleteLeftoverPhotos');
  await photos.deleteLeftoverPhotos();
};

/** Does what is needed when a member signs in or out, when her language changes and when the app comes back. */
export function useSessionEffects() {
  const isAuthenticated = useAuthStore(session => session.isAuthenticated);
  const profileLanguage = useAuthStore(session => session.user?.preferredLanguage);
  const wasSignedIn = useRef(isAuthenticated);

  useEffect(() => {
    // Delete only after a real sign-out: at the first render, the saved session may not have been read yet. Stores made
    // by `createStoreUntil` empty themselves.
    if (!isAuthenticated && wasSignedIn.current) {
      deleteIdentityCheck();
      void forgetAllAnswers();
      deleteStoredGift();
      clearCache();
    }
    wasSignedIn.current = isAuthenticated;
  }, [isAuthenticated]);

  useEffect(() => {
    deleteLeftoverPhotos().catch(() => {});
    // If the app was closed just after a sign-out, the cached responses may still be there.
    const deleteLeftovers = async () => {
      const {name} = useAuthStore.persist.getOptions();
      // A session that couldn't be read comes back at the next start, and needs its cached responses.
      if (!useAuthStore.getState().isAuthenticated && (await isSecureItemMissing(name!)))
        void forgetAllAnswers();
    };
    if (useAuthStore.persist.hasHydrated()) void deleteLeftovers();
    else return useAuthStore.persist.onFinishHydration(deleteLeftovers);
  }, []);

  useEffect(() => {
    if (isAuthenticated) startSignedInTasks();
  }, [isAuthenticated]);

  useEffect(() => {
    if (isAuthenticated) adoptProfileLanguage(profileLanguage);
  }, [isAuthenticated, profileLanguage]);

  useEffect(() => {
    const foreground = AppState.addEventListener('change', state => {
      if (state === 'active') sendHeartbeat();
    });
    return () => foreground.remove();
  }, []);
}
