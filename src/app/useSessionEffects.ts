import {useEffect, useRef} from 'react';
import {AppState} from 'react-native';
import {adoptProfileLanguage} from '../core/session/profileLanguage';
import {useAuthStore} from '../core/session/session';
import {secureIsMissing} from '../core/storage/secureStorage';
import {sendHeartbeat, startForMember} from './startUp';

const forgetKeptAnswers = () =>
  import('../core/storage/keptAnswers').then(kept => kept.forgetAllAnswers()).catch(() => {});
const forgetGift = () => import('../giving/giftUnderWay').then(gift => gift.keepGift()).catch(() => {});
const forgetTakenFiles = () => import('../platform/Files').then(files => files.clearCache()).catch(() => {});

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
    // Only a real sign-out takes off the phone what is kept there for her: the first pass of a start comes before the
    // saved session has been read. What is held in memory goes by itself.
    if (!isAuthenticated && wasSignedIn.current) {
      forgetIdentityCheck();
      forgetKeptAnswers();
      forgetGift();
      forgetTakenFiles();
    }
    wasSignedIn.current = isAuthenticated;
  }, [isAuthenticated]);

  useEffect(() => {
    void tidyPhotos();
    // An app that was closed just after a sign-out may not have come to it.
    const forgetLeft = async () => {
      const {name} = useAuthStore.persist.getOptions();
      // A session that only couldn't be read comes back with the next start.
      if (!useAuthStore.getState().isAuthenticated && (await secureIsMissing(name!))) forgetKeptAnswers();
    };
    if (useAuthStore.persist.hasHydrated()) void forgetLeft();
    else return useAuthStore.persist.onFinishHydration(forgetLeft);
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
