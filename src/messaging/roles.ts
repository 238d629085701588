import type {UserProfile} from '../core/session/UserProfile';

/** Those who manage the staff inbox, announce and moderate. */
const LEAD_ROLES = ['SUPER_ADMIN', 'PLATFORM_SUPPORT', 'ORG_ADMIN', 'CAMPAIGN_MANAGER'];
/** Those who answer members in the organisation's name. */
const STAFF_ROLES = [...LEAD_ROLES, 'ELECTION_CLERK'];

type Person = Pick<UserProfile, 'role' | 'organizationId'> | null | undefined;
const isOne = (user: Person, roles: string[]) =>
  Boolean(user?.organizationId) && roles.includes(user?.role ?? '');

export const canUseStaffInbox = (user: Person) => isOne(user, STAFF_ROLES);
export const canAnnounce = (user: Person) => isOne(user, LEAD_ROLES);
export const canModerate = canAnnounce;
