import {create} from 'zustand';
import {createJSONStorage, persist} from 'zustand/middleware';
import {ApiError, mayHaveHappened} from '../api/ApiError';
import {asRecord, isRecord, textOrNull} from '../readers';
import {secureStateStorage} from '../storage/secureStorage';
import {isVerified, readProfile, type UserProfile} from './UserProfile';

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
  /** What the profile says since the member has changed it. Answers asked for before that don't count any more. */
  changeProfile: (changes: Partial<UserProfile>) => void;
}

let number = 0;
/** Which profile request was the last to begin, and which of them has answered. */
let profileAsked = 0;
let profileAnswered = 0;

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

/** As the phone has kept it, perhaps by an older version of the app. */
function readSession(saved: unknown): SessionState {
  const {user, accessToken, refreshToken, isAuthenticated} = asRecord(saved);
  const profile = readProfile(user);
  if (!profile || isAuthenticated !== true) return signedOut;
  return {
    ...withUser(profile),
    accessToken: textOrNull(accessToken),
    refreshToken: textOrNull(refreshToken),
    isAuthenticated,
  };
}

/** Ending a session takes it off the phone, which works also when there's no room to write anything. */
const phoneStorage = {
  ...secureStateStorage,
  setItem: (key: string, value: string): Promise<void> =>
    useAuthStore.getState().isAuthenticated
      ? secureStateStorage.setItem(key, value)
      : secureStateStorage.removeItem(key),
};

// biome-ignore lint/plugin/heldInMemory: all others follow this one.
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
        const call = ++profileAsked;
        try {
          // Reached only now, since the client itself reads this store.
          const {apiClient} = await import('../api/apiClient');
          const answer = await apiClient.getProfile();
          if (session !== number || call < profileAnswered) return;
          profileAnswered = call;
          const profile = readProfile(isRecord(answer) && answer.data != null ? answer.data : answer);
          if (profile) set(withUser(profile));
        } catch (error) {
          if (session === number && saysSessionIsOver(error)) get().logout();
        }
      },
      changeProfile: changes => {
        const {user} = get();
        const isAsked = profileAsked > profileAnswered;
        profileAnswered = ++profileAsked;
        if (user) set(withUser({...user, ...changes}));
        // The answer on its way may have been made before this, so it won't count.
        if (isAsked) void get().refreshProfile();
      },
    }),
    {
      name: 'quillmere-auth',
      storage: createJSONStorage(() => phoneStorage),
      partialize: ({user, accessToken, refreshToken, isAuthenticated, kycComplete}) => ({
        user,
        accessToken,
        refreshToken,
        isAuthenticated,
        kycComplete,
      }),
      // A member who signed in before the saved session was read keeps her own.
      merge: (saved, current) => (number > 0 ? current : {...current, ...readSession(saved)}),
    },
  ),
);

/** A server that stumbles says nothing of the session, whatever words it finds. */
function saysSessionIsOver(error: unknown) {
  if (!(error instanceof ApiError) || mayHaveHappened(error)) return false;
  return (
    error.status === 401 ||
    error.status === 404 ||
    /session expired|session has ended|not found|unauthorized|inactive/i.test(error.message)
  );
}
