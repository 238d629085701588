import type {Member} from '../members';
import type {World} from '../world';

/** A delegate of a conference, with her pass. */
export interface Delegate {
  /** The token contains this id too. */
  id: string;
  memberId: string | null;
  name: string;
  label: string | null;
  token: string;
  doorCode: string;
  accreditedAt: string | null;
  isRevoked: boolean;
}

export interface PartyEvent {
  id: string;
  organizationId: string;
  type: string;
  title: string;
  startsAt: string;
  endsAt: string | null;
  venue: string;
  area: {name: string} | null;
  description: string | null;
  status: 'PUBLISHED' | 'CANCELLED';
  /** How many people can come; null if there is no limit. */
  places: number | null;
  /** The members who are coming, in the order of their replies. Those beyond `places` are on the waiting list. */
  replies: string[];
  delegates: Delegate[];
  isDoorOpen: boolean;
  /** How many passes let in two people. */
  conflicts: number;
}

export const eventsOf = (world: World, {profile}: Member) =>
  world.events.filter(({organizationId}) => organizationId === profile.organizationId);

export const passExpiresAt = ({startsAt, endsAt}: PartyEvent) => endsAt ?? startsAt;
