import {create} from 'zustand';
import {createJSONStorage, persist} from 'zustand/middleware';
import {ApiError, mayHaveHappened} from '../api/ApiError';
import {keepIfSame} from '../keepIfSame';
import {asRecord, isRecord, textOrNull} from '../readers';
import {secureStateStorage} from '../storage/secureStorage';
import {isVerified, readProfile, type UserProfile} from './UserProfile';

export interface SessionState {
  user: UserProfile | null;
  accessToken: string | null;
  refreshToken: string | null;
  isAuthenticated: boolean;
  /** True if the member's identity is verified. */
  kycComplete: boolean;
}

interface SessionActions {
  login: (user: UserProfile, accessToken: string, refreshToken: string) => void;
  logout: () => void;
  setTokens: (accessToken: string | null, refreshToken: string | null) => void;
  refreshProfile: () => Promise<void>;
  /** Like `refreshProfile`, but fails if the profile doesn't load. */
  loadProfile: () => Promise<void>;
  /** Applies what the member has changed in her profile. Responses to earlier profile requests are then ignored. */
  changeProfile: (changes: Partial<UserProfile>) => void;
}

let currentSession = 0;
/** Profile requests are numbered: the last one sent, and the last one whose response was used. */
let lastProfileRequest = 0;
let lastUsedProfileRequest = 0;

/**
 * Increases at each sign-in and sign-out. Note it when asynchronous work begins. If it has changed when a response
 * comes, do nothing more: the work could store something for the next member, sign her out, or send something under her
 * name.
 */
export const sessionNumber = () => currentSession;

const signedOut: SessionState = {
  user: null,
  accessToken: null,
  refreshToken: null,
  isAuthenticated: false,
  kycComplete: false,
};

const withUser = (user: UserProfile) => ({user, kycComplete: isVerified(user)});

/** Reads the session that the phone has stored, perhaps by an older version of the app. */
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

/** Signing out deletes the stored session: writing an empty one instead would fail on a full phone. */
const phoneStorage = {
  ...secureStateStorage,
  setItem: (key: string, value: string): Promise<void> =>
    useAuthStore.getState().isAuthenticated
      ? secureStateStorage.setItem(key, value)
      : secureStateStorage.removeItem(key),
};

// biome-ignore lint/plugin/heldInMemory: the stores that are emptied at sign-out listen to this one.
export const useAuthStore = create<SessionState & SessionActions>()(
  persist(
    (set, get) => ({
      ...signedOut,
      login: (user, accessToken, refreshToken) => {
        currentSession += 1;
        set({...withUser(user), accessToken, refreshToken, isAuthenticated: true});
      },
      logout: () => {
        currentSession += 1;
        set(signedOut);
      },
      setTokens: (accessToken, refreshToken) => set({accessToken, refreshToken}),
      refreshProfile: () =>
        get()
          .loadProfile()
          .catch(() => {}),
      loadProfile: async () => {
        if (!get().accessToken) return;
        const session = currentSession;
        const call = ++lastProfileRequest;
        try {
          // Imported only here, because the client itself imports this store.
          const {apiClient} = await import('../api/apiClient');
          const answer = await apiClient.getProfile();
          if (session !== currentSession || call < lastUsedProfileRequest) return;
          lastUsedProfileRequest = call;
          const profile = readProfile(isRecord(answer) && answer.data != null ? answer.data : answer);
          if (profile) set(withUser(keepIfSame(get().user, profile)));
        } catch (error) {
          if (session === currentSession && saysSessionIsOver(error)) get().logout();
          throw error;
        }
      },
      changeProfile: changes => {
        const {user} = get();
        const isUnanswered = lastProfileRequest > lastUsedProfileRequest;
        lastUsedProfileRequest = ++lastProfileRequest;
        if (user) set(withUser({...user, ...changes}));
        // The response under way may lack this change and will be ignored, so the profile is requested again.
        if (isUnanswered) void get().refreshProfile();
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
      // A member who has signed in before the stored session was read keeps her new session.
      merge: (saved, current) => (currentSession > 0 ? current : {...current, ...readSession(saved)}),
    },
  ),
);

/** True if the server says that the session has ended. A 5xx doesn't say so, whatever its text. */
function saysSessionIsOver(error: unknown) {
  if (!(error instanceof ApiError) || mayHaveHappened(error)) return false;
  return (
    error.status === 401 ||
    error.status === 404 ||
    /session expired|session has ended|not found|unauthorized|inactive/i.test(error.message)
  );
}
