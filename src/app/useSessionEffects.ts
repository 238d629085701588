import {useEffect, useRef} from 'react';
import {AppState} from 'react-native';
import {adoptProfileLanguage} from '../core/session/profileLanguage';
import {useAuthStore} from '../core/session/session';
import {useShellStore} from '../core/shell/shellStore';
import {stationSignerActive} from '../core/signing/appKey';
import {sendHeartbeat, startForMember} from './startUp';

/**
 * Where no station is open its code may not have come yet. On a weak line it would keep what follows until the next
 * member is in the middle of her own identity check.
 */
const closeStation = async () => {
  if (stationSignerActive()) (await import('../station/stationMode')).closeStation();
};

const forgetKeptAnswers = () =>
  import('../core/storage/keptAnswers').then(kept => kept.forgetAllAnswers()).catch(() => {});
const forgetGifts = () =>
  import('../giving/giftsUnderWay').then(gifts => gifts.forgetGifts()).catch(() => {});

const forgetIdentityCheck = () =>
  Promise.all([
    import('../identity/kycStore').then(({useKYCStore}) => useKYCStore.getState().reset()),
    import('../identity/photos/identityPhotos').then(({dropAllPhotos}) => dropAllPhotos()),
  ]).catch(() => {});
const tidyPhotos = () =>
  import('../identity/photos/leftPhotos').then(photos => photos.tidyPhotos()).catch(() => {});

/** What happens when a member signs in or out, when her language changes and when the app comes back. */
export function useSessionEffects() {
  const isAuthenticated = useAuthStore(session => session.isAuthenticated);
  const profileLanguage = useAuthStore(session => session.user?.preferredLanguage);
  const wasSignedIn = useRef(isAuthenticated);

  useEffect(() => {
    if (!isAuthenticated) {
      useShellStore.getState().reset();
      // Only a real sign-out forgets what is kept for her: the first pass of a start comes before the saved
      // session has been read.
      if (wasSignedIn.current) {
        // Before the identity check goes: at a station the store holds another member's.
        closeStation()
          .catch(() => {})
          .then(forgetIdentityCheck);
        forgetKeptAnswers();
        forgetGifts();
      }
    }
    wasSignedIn.current = isAuthenticated;
  }, [isAuthenticated]);

  useEffect(() => {
    void tidyPhotos();
  }, []);

  useEffect(() => {
    if (isAuthenticated) startForMember();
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
