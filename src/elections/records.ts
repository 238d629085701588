/** The server's records of an election. Any field may be missing. */
export interface Election {
  id: string;
  title?: string;
  status?: string;
  type?: string;
  votingMethod?: string;
  organization?: {name?: string} | null;
  /** An `ElectionTimeline`, or the same as JSON text: read it with `timelineOf`. */
  timeline?: unknown;
  /** An object or JSON text; its `description` tells about the election. */
  rules?: unknown;
}

/** One race. */
export interface Position {
  id: string;
  title?: string;
  seats?: number;
  maxSelections?: number | string;
  minSelections?: number | string;
  /** Only in an `ElectionOutline`. */
  candidates?: Candidate[];
}

export interface Candidate {
  id: string;
  status?: string;
  positionId?: string;
  position?: {id?: string} | null;
  fullName?: string;
  name?: string;
  user?: {fullName?: string; profilePhotoUrl?: string} | null;
  party?: string;
  politicalParty?: string;
  ballotNumber?: number | string | null;
  candidateNumber?: number | string | null;
  photoUrl?: string;
  qualifications?: unknown;
  manifesto?: string;
}

/** The member's own state in one election, the only place that tells her receipt codes later. */
export interface VoterStatus {
  votedPositions?: number;
  hasVoted?: boolean;
  allVoted?: boolean;
  totalPositions?: number;
  votedAt?: string | null;
  positions?: {
    positionId?: string;
    title?: string;
    voted?: boolean;
    receiptHash?: string | null;
    castAt?: string | null;
  }[];
}

/** The races with their candidates and, for those who may see it, the turnout so far. */
export interface ElectionOutline {
  positions?: Position[];
  totalEligibleVoters?: number;
  uniqueVotersCast?: number;
  turnoutPercentage?: number;
}

export interface TurnoutSummary {
  eligible?: number;
  voted?: number;
  turnoutPercent?: number;
}

export interface ElectionResults {
  positions?: {
    positionId: string;
    positionTitle?: string;
    candidates?: {
      candidateId: string;
      name?: string;
      voteCount?: number;
      percentage?: number;
      isWinner?: boolean;
    }[];
  }[];
}
