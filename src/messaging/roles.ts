import type {UserProfile} from '../core/session/UserProfile';

/** The staff roles that may also write announcements and moderate. */
const LEAD_ROLES = ['SUPER_ADMIN', 'PLATFORM_SUPPORT', 'ORG_ADMIN', 'CAMPAIGN_MANAGER'];
/** The roles that answer members in the organisation's name. */
const STAFF_ROLES = [...LEAD_ROLES, 'ELECTION_CLERK'];

type User = Pick<UserProfile, 'role' | 'organizationId'> | null | undefined;
const hasRole = (user: User, roles: string[]) =>
  Boolean(user?.organizationId) && roles.includes(user?.role ?? '');

export const canUseStaffInbox = (user: User) => hasRole(user, STAFF_ROLES);
export const canAnnounce = (user: User) => hasRole(user, LEAD_ROLES);
export const canModerate = canAnnounce;
