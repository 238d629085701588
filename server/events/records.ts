import type {Member} from '../members';
import type {World} from '../world';

/** Who is let in at a conference, with the pass for it. */
export interface Delegate {
  /** Stands in the token too. */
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
  /** How many can come; null for as many as want. */
  places: number | null;
  /** Who has replied, in that order: those beyond the places are on the waiting list. */
  replies: string[];
  delegates: Delegate[];
  isDoorOpen: boolean;
  /** How many passes let in two people. */
  conflicts: number;
}

export const eventsOf = (world: World, {profile}: Member) =>
  world.events.filter(({organizationId}) => organizationId === profile.organizationId);

export const passExpiresAt = ({startsAt, endsAt}: PartyEvent) => endsAt ?? startsAt;
