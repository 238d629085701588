import {ApiError} from '../api/ApiError';
import {givingInApp} from '../build/distribution';
import {createStoreUntil} from '../session/createStoreUntil';
import {sessionNumber} from '../session/session';
import {featureParts} from './featureParts';

interface Badges {
  /** True if the member can give in the app. */
  givingOn: boolean;
  /** Unread chat messages and support tickets together; null while not known, as with the other counts. */
  unread: number | null;
  electionsToVote: number | null;
  identityStepsLeft: number | null;
  unreadCheckedAt: number;
  givingCheckedAt: number;
}

interface BadgeActions {
  setGivingOn: (on: boolean) => void;
  setUnread: (unread: number) => void;
  setElectionsToVote: (count: number | null) => void;
  setIdentityStepsLeft: (count: number | null) => void;
  refreshUnread: (atOnce?: boolean) => Promise<void>;
  refreshGiving: () => Promise<void>;
}

const REFRESH_EVERY_MS = 20_000;
/** Without `abs`, the next request would wait for hours after the clock was set back. */
const isRecent = (time: number) => Math.abs(Date.now() - time) < REFRESH_EVERY_MS;

/** True if the organisation takes no gifts in the app, or none from this member. That is no failure to report. */
export const isGivingRefused = (error: unknown) =>
  error instanceof ApiError && [403, 404, 409].includes(error.status);

const nothingKnown: Badges = {
  givingOn: false,
  unread: null,
  electionsToVote: null,
  identityStepsLeft: null,
  unreadCheckedAt: 0,
  givingCheckedAt: 0,
};

/** The badges of the tab bar and the home page, set by the screens that know the numbers. */
export const useShellStore = createStoreUntil<Badges & BadgeActions>('signOut')((set, get) => ({
  ...nothingKnown,
  setGivingOn: on => set({givingOn: on && givingInApp(), givingCheckedAt: Date.now()}),
  setUnread: unread => set({unread, unreadCheckedAt: Date.now()}),
  setElectionsToVote: electionsToVote => set({electionsToVote}),
  setIdentityStepsLeft: identityStepsLeft => set({identityStepsLeft}),

  refreshUnread: async (atOnce = false) => {
    if (!atOnce && isRecent(get().unreadCheckedAt)) return;
    set({unreadCheckedAt: Date.now()});
    const session = sessionNumber();
    try {
      const unread = await featureParts.countUnread();
      if (session === sessionNumber()) set({unread});
    } catch {
      // The last known count stays.
    }
  },

  refreshGiving: async () => {
    if (!givingInApp()) {
      if (get().givingOn) set({givingOn: false});
      return;
    }
    if (isRecent(get().givingCheckedAt)) return;
    set({givingCheckedAt: Date.now()});
    const session = sessionNumber();
    try {
      const givingOn = await featureParts.canGive();
      if (session === sessionNumber()) set({givingOn});
    } catch (error) {
      if (isGivingRefused(error) && session === sessionNumber()) set({givingOn: false});
    }
  },
}));
