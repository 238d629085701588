import type {UserProfile} from './UserProfile';

export const orgNameOf = (user: UserProfile | null | undefined): string | null =>
  user?.organization?.name || user?.organizationName || null;
