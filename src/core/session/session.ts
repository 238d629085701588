import {create} from 'zustand';
import {createJSONStorage, persist} from 'zustand/middleware';
import {ApiError} from '../api/ApiError';
import {isRecord} from '../readers';
import {secureStateStorage} from '../storage/secureStorage';
import {isVerified, type UserProfile} from './UserProfile';

export interface SessionState {
  user: UserProfile | null;
  accessToken: string | null;
  refreshToken: string | null;
  isAuthenticated: boolean;
  /** The member's identity is verified. */
  kycComplete: boolean;
}

interface SessionActions {
  login: (user: UserProfile, accessToken: string, refreshToken: string) => void;
  logout: () => void;
  setTokens: (accessToken: string | null, refreshToken: string | null) => void;
  refreshProfile: () => Promise<void>;
}

let number = 0;

/**
 * Rises at each sign-in and sign-out. Work notes it when it begins; work of an older number changes
 * nothing any more: it stores nothing, signs nobody out and is never sent under the new member's name.
 */
export const sessionNumber = () => number;

const signedOut: SessionState = {
  user: null,
  accessToken: null,
  refreshToken: null,
  isAuthenticated: false,
  kycComplete: false,
};

const withUser = (user: UserProfile) => ({user, kycComplete: isVerified(user)});

export const useAuthStore = create<SessionState & SessionActions>()(
  persist(
    (set, get) => ({
      ...signedOut,
      login: (user, accessToken, refreshToken) => {
        number += 1;
        set({...withUser(user), accessToken, refreshToken, isAuthenticated: true});
      },
      logout: () => {
        number += 1;
        set(signedOut);
      },
      setTokens: (accessToken, refreshToken) => set({accessToken, refreshToken}),
      refreshProfile: async () => {
        if (!get().accessToken) return;
        const session = number;
        try {
          // Reached only now, since the client itself reads this store.
          const {apiClient} = await import('../api/apiClient');
          const answer = await apiClient.getProfile();
          if (session !== number) return;
          const profile = isRecord(answer) && answer.data != null ? answer.data : answer;
          if (isRecord(profile) && profile.id) set(withUser(profile as UserProfile));
        } catch (error) {
          if (session === number && saysSessionIsOver(error)) get().logout();
        }
      },
    }),
    {
      name: 'quillmere-auth',
      storage: createJSONStorage(() => secureStateStorage),
      partialize: ({user, accessToken, refreshToken, isAuthenticated, kycComplete}) => ({
        user,
        accessToken,
        refreshToken,
        isAuthenticated,
        kycComplete,
      }),
      // A member who signed in before the saved session was read keeps her own.
      merge: (saved, current) => (number > 0 ? current : {...current, ...(saved as SessionState)}),
    },
  ),
);

function saysSessionIsOver(error: unknown) {
  const status = error instanceof ApiError ? error.status : null;
  const message = error instanceof Error ? error.message.toLowerCase() : '';
  return (
    status === 401 ||
    status === 404 ||
    /session expired|session has ended|not found|unauthorized|inactive/.test(message)
  );
}
