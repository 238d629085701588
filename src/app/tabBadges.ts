import {isInReview, isVerified} from '../core/session/UserProfile';
import type {TabRoutes} from './routes';

type Tab = keyof TabRoutes;

interface BadgeInputs {
  electionsToVote: number | null;
  identityStepsLeft: number | null;
  kycStatus: string | undefined;
}

export interface TabBadge {
  /** A number above 0, or none. */
  count: number | null;
  dot: boolean;
}

/** Returns the badge of a tab: what waits there for the member. */
export function tabBadge(tab: Tab, {electionsToVote, identityStepsLeft, kycStatus}: BadgeInputs): TabBadge {
  const user = {kycStatus};
  const needsIdentitySteps = tab === 'Identity' && !isVerified(user) && !isInReview(user);
  const waiting = tab === 'Elections' ? electionsToVote : needsIdentitySteps ? identityStepsLeft : null;
  const count = waiting && waiting > 0 ? waiting : null;
  return {count, dot: needsIdentitySteps && count === null};
}
