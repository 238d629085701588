import {dedupeRequest, forgetRecentAnswers} from '../core/requests/dedupeRequest';
import {useAuthStore} from '../core/session/session';
import type {UserProfile} from '../core/session/UserProfile';
import {VOTE_VERIFIED_LEVELS} from './statuses';

/** True if the member's identity is verified well enough to start the checks before a ballot. */
export const isVerifiedToVote = (user: Pick<UserProfile, 'verificationLevel'> | null | undefined) =>
  VOTE_VERIFIED_LEVELS.includes(user?.verificationLevel ?? 'NONE');

/** Reloads the member's profile, because an officer may have verified her after it was loaded. */
export const askWhetherVerified = () =>
  dedupeRequest('profile', async () => {
    await useAuthStore.getState().refreshProfile();
    // An officer may verify her a moment later. Only the answer about a verified member is used again.
    if (!isVerifiedToVote(useAuthStore.getState().user)) forgetRecentAnswers('profile');
  });
