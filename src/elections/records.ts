import {
  asDateTime,
  asFlag,
  asNumber,
  asText,
  type ReadAs,
  readById,
  readFields,
  recordOf,
  recordOrNull,
  recordsOf,
  textOrNull,
} from '../core/readers';

const TIMELINE = {
  nominationOpens: asDateTime,
  nominationStart: asDateTime,
  nominationCloses: asDateTime,
  gazettingDate: asDateTime,
  campaignOpens: asDateTime,
  votingOpens: asDateTime,
  votingStart: asDateTime,
  startDate: asDateTime,
  votingCloses: asDateTime,
  votingEnd: asDateTime,
  endDate: asDateTime,
  certificationDate: asDateTime,
  disputePeriodEnds: asDateTime,
};

/**
 * An election's dates as text. Voting times have several names: read them with `votingOpensOf` and `votingClosesOf`.
 */
export type ElectionTimeline = ReadAs<typeof TIMELINE>;

const ELECTION = {
  title: asText,
  status: asText,
  type: asText,
  votingMethod: asText,
  organization: recordOf({name: textOrNull}),
  timeline: recordOf(TIMELINE),
  /** What the election is about. */
  rules: recordOf({description: textOrNull}),
};

export interface Election extends ReadAs<typeof ELECTION> {
  id: string;
}

export const readElection = (answer: unknown): Election | null => readById(answer, ELECTION);

const numberOrText = (value: unknown) => (typeof value === 'string' ? value : asNumber(value));

const POSITION = {
  title: textOrNull,
  seats: asNumber,
  maxSelections: numberOrText,
  minSelections: numberOrText,
};

/** One race. */
export interface Position extends ReadAs<typeof POSITION> {
  id: string;
}

export const readPosition = (answer: unknown): Position | null => readById(answer, POSITION);

const CANDIDATE = {
  status: textOrNull,
  positionId: textOrNull,
  position: recordOf({id: textOrNull}),
  fullName: textOrNull,
  name: textOrNull,
  user: recordOf({fullName: textOrNull, profilePhotoUrl: textOrNull}),
  party: textOrNull,
  politicalParty: textOrNull,
  ballotNumber: numberOrText,
  candidateNumber: numberOrText,
  photoUrl: textOrNull,
  /** Read in the member's language, by `readQualifications`. */
  qualifications: recordOrNull,
  manifesto: textOrNull,
};

export interface Candidate extends ReadAs<typeof CANDIDATE> {
  id: string;
}

export const readCandidate = (answer: unknown): Candidate | null => readById(answer, CANDIDATE);

const VOTER_STATUS = {
  votedPositions: asNumber,
  hasVoted: asFlag,
  allVoted: asFlag,
  totalPositions: asNumber,
  votedAt: asDateTime,
  positions: recordsOf({
    positionId: textOrNull,
    title: textOrNull,
    voted: asFlag,
    receiptHash: textOrNull,
    castAt: asDateTime,
  }),
};

/** Whether the member has voted in an election, with her receipt codes. */
export interface VoterStatus extends ReadAs<typeof VOTER_STATUS> {}

export const readVoterStatus = (answer: unknown): VoterStatus => readFields(answer, VOTER_STATUS);
