import type {Member} from '../members';
import type {World} from '../world';

export interface Position {
  id: string;
  title: string;
  seats?: number;
  minSelections?: number;
  maxSelections?: number;
}

export interface Candidate {
  id: string;
  positionId: string;
  fullName: string;
  ballotNumber: number;
  status: string;
  party?: string;
  photoUrl?: string;
  manifesto?: string;
  qualifications?: object;
}

export interface Election {
  id: string;
  title: string;
  status: string;
  type: string;
  votingMethod: string;
  organizationId: string;
  timeline: Record<string, string>;
  rules: {description: string};
  positions: Position[];
  candidates: Candidate[];
  /** If set, only members of this county are on the roll. */
  county?: string;
  /** How many are on the roll, and how many of them have cast a ballot. */
  eligible: number;
  ballots: number;
  /** The number of votes by candidate. Who cast them isn't recorded anywhere. */
  count: Record<string, number>;
}

/** Records that a member has voted in a race, but not for whom. */
export interface CastVote {
  electionId: string;
  memberId: string;
  positionId: string;
  receiptHash: string;
  castAt: string;
}

const isVerified = ({profile}: Member) => profile.kycVerifiedAt !== undefined;

export const isOnRoll = (member: Member, {county}: Election) =>
  isVerified(member) && (!county || member.profile.county === county);

/** The elections of the member's organisation. */
export const electionsOf = (world: World, {profile}: Member) =>
  world.elections.filter(({organizationId}) => organizationId === profile.organizationId);
