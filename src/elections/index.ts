/** What other features use of this folder. */
export {askForElection, forgetElection} from './askForElection';
export {
  askForBallotPaper,
  type BallotPaper,
  candidatesByRace,
  readBallotPaper,
} from './ballotPaper';
export {
  approvalMaxOf,
  approvalMinOf,
  type BallotKind,
  type BallotMarks,
  ballotKindOf,
  buildCastBody,
  type CastBody,
  pickSingle,
  raceComplete,
  rankOf,
  toggleApproval,
  toggleRank,
  undoLastRank,
} from './ballotRules';
export {CandidatePhoto} from './candidates/CandidatePhoto';
export {CandidateProfileSheet} from './candidates/CandidateProfileSheet';
export {
  candidateNameOf,
  candidateNumberOf,
  candidatePartyOf,
  isSharedName,
  nameSuffixOf,
  spokenCandidate,
} from './candidates/candidates';
export {CountNote} from './pieces/CountNote';
export {StatBox, StatRow} from './pieces/StatBoxes';
export {
  groupedCode,
  hasVotedIn,
  type PositionReceipt,
  receiptCodesOf,
  receiptStateOf,
  shortCode,
  votedAtOf,
} from './receiptCodes';
export {
  type Candidate,
  type Election,
  type Position,
  readElection,
  type VoterStatus,
} from './records';
export {canUseStationMode} from './roles';
export {BALLOT_STATUSES, pillToneOf} from './statuses';
export {useElectionTitle} from './useElectionTitle';
export {useOwnElections} from './useOwnElections';
export {useRefreshAtVotingTimes} from './useRefreshAtVotingTimes';
export {
  askWhetherVoted,
  couldNotCheck,
  noteCastBallot,
  noteSentBallot,
  useVoterRecords,
  type VoterRecords,
} from './voterStatuses';
export {isToday, timelineOf, votingClosesOf} from './votingTimes';
