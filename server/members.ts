import type {UserProfile} from '../src/core/session/UserProfile';
import type {Organisation} from './sample/organisations';
import type {World} from './world';

export interface Member {
  /** What the app gets to know about the member. */
  profile: UserProfile;
  pin: string | null;
  password: string | null;
  /** Only an active member can sign in. */
  state: 'ACTIVE' | 'AWAITING_APPROVAL' | 'SUSPENDED';
  /** When the member deleted her account. If she signs in again within 30 days, she gets it back. */
  deletedAt: number | null;
}

const plainEmail = (email: unknown) =>
  String(email ?? '')
    .trim()
    .toLowerCase();

export const memberById = (world: World, id: unknown) => world.members.find(({profile}) => profile.id === id);
export const memberByPhone = (world: World, phone: unknown) =>
  world.members.find(({profile}) => phone && profile.phone === phone);
export const memberByEmail = (world: World, email: unknown) =>
  world.members.find(({profile}) => profile.email && plainEmail(profile.email) === plainEmail(email));
export const organisationOf = (world: World, {profile}: Member) =>
  world.organisations.find(({id}) => id === profile.organizationId);

/** Platform staff sign in with e-mail and password only. */
export const mayHavePin = ({profile}: Member) => profile.userType !== 'PLATFORM_STAFF';

/** Returns the fields of a profile that describe the member's organisation. */
export const membershipIn = ({id, name, logoUrl, brand, type}: Organisation) => ({
  organizationId: id,
  organizationName: name,
  organization: {name, logoUrl: logoUrl ?? undefined, brand, type},
  role: 'MEMBER',
  userType: 'ORGANIZATION_MEMBER',
  memberRole: 'MEMBER',
});
