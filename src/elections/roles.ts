import type {UserProfile} from '../core/session/UserProfile';

export const MANAGERS = [
  'SUPER_ADMIN',
  'PLATFORM_SUPPORT',
  'ORG_ADMIN',
  'ELECTION_COMMISSIONER',
  'RETURNING_OFFICER',
  'PRESIDING_OFFICER',
];
export const WATCHERS = [...MANAGERS, 'ELECTION_CLERK', 'OBSERVER', 'AUDITOR', 'AGENT', 'TRUSTEE'];
const STATION_OFFICERS = ['ORG_ADMIN', 'RETURNING_OFFICER', 'PRESIDING_OFFICER', 'ELECTION_CLERK'];

type Role = string | null | undefined;

/** These functions decide only what the app shows. The server checks each request itself. */
export const canManageElection = (role: Role) => MANAGERS.includes(role ?? '');

export const canSeeLiveTurnout = (role: Role) => WATCHERS.includes(role ?? '');

export const canUseStationMode = (user: UserProfile | null | undefined) =>
  STATION_OFFICERS.includes(user?.role ?? '') &&
  user?.userType !== 'PLATFORM_STAFF' &&
  Boolean(user?.organizationId);
