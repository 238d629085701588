import type {UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import {fmtDayTime} from '../../i18n/dates';
import {appCanCast} from '../ballotRules';
import type {ElectionOutline} from '../outline';
import {receiptCodesOf, shortCode} from '../receiptCodes';
import type {Election, VoterStatus} from '../records';
import {type ElectionStatusInfo, statusOf} from '../statuses';
import {isVerifiedToVote} from '../verifiedToVote';
import type {VoterRecord} from '../voterStatuses';
import {timelineOf, votingClosesOf, votingOpensOf} from '../votingTimes';
import '../texts/elections';
import '../texts/records';

/** Without a percentage while the figures are loading. */
export interface TurnoutFacts {
  percent?: number;
  voted?: number;
  eligible?: number;
}

/** What the list shows of an election. */
export interface ElectionFacts {
  election: Election;
  status: ElectionStatusInfo;
  opens: string | null;
  closes: string | null;
  isOpen: boolean;
  hasVoted: boolean;
  /** Voting is open, and the member hasn't voted yet. */
  isAwaitingVote: boolean;
  /** Voting is open, and it couldn't be checked whether the member has voted. */
  isVoteUnknown: boolean;
  /** Null while not known. */
  raceCount: number | null;
  candidateCount: number | null;
  /** The organisation and the type of election. */
  subtitle: string;
  turnout: TurnoutFacts | null;
  /** When the member voted, with the first code of her receipt. */
  receiptLine: string;
}

/** Returns the server's NATIONAL_ELECTION as "national election". */
export const typeTextOf = ({type}: Election) => (type ?? '').replaceAll('_', ' ').toLowerCase();

export function factsOf(
  election: Election,
  outline: ElectionOutline | undefined,
  record: VoterRecord | undefined,
  /** True if the member may see the turnout: space is kept free for it while it loads. */
  seesTurnout = false,
): ElectionFacts {
  const timeline = timelineOf(election);
  const isOpen = election.status === 'VOTING_OPEN';
  const hasVoted = record?.participation === 'voted';
  return {
    election,
    status: statusOf(election.status),
    opens: votingOpensOf(timeline),
    closes: votingClosesOf(timeline),
    isOpen,
    hasVoted,
    isAwaitingVote: isOpen && record?.participation === 'notVoted',
    isVoteUnknown: isOpen && record?.participation === 'unknown',
    raceCount: outline?.raceCount ?? null,
    candidateCount: outline?.candidateCount ?? null,
    subtitle: [election.organization?.name, typeTextOf(election)].filter(Boolean).join(' · '),
    turnout:
      (hasVoted || !isOpen) && election.status !== 'DRAFT'
        ? (turnoutOf(outline) ?? (seesTurnout && !outline ? {} : null))
        : null,
    receiptLine: hasVoted ? receiptLineOf(record.status) : '',
  };
}

/** Returns null if the server sends no figures: that isn't 0 %. */
function turnoutOf(outline: ElectionOutline | undefined): TurnoutFacts | null {
  const {eligible, voted, turnoutPercent} = outline?.figures ?? {};
  if (!eligible || turnoutPercent == null) return null;
  return {percent: Math.min(100, Math.max(0, turnoutPercent)), voted: voted ?? undefined, eligible};
}

function receiptLineOf(status: VoterStatus | null) {
  const [receipt] = receiptCodesOf(status);
  const when = fmtDayTime(receipt?.castAt);
  const recorded = when ? tr('elections.recordedAt', {when}) : tr('elections.receipt.recorded');
  return [recorded, receipt && shortCode(receipt.hash)].filter(Boolean).join(' · ');
}

export type ListAction = 'vote' | 'verify' | 'receipt';

/** Returns what the member can do in an election besides reading about it. */
export function actionIn(
  {isAwaitingVote, hasVoted}: ElectionFacts,
  user: UserProfile | null,
): ListAction | null {
  if (isAwaitingVote) return isVerifiedToVote(user) ? 'vote' : 'verify';
  return hasVoted ? 'receipt' : null;
}

/** True if this app can show the ballot. If not, the election's page explains why. */
export const canShowBallot = ({election}: ElectionFacts) => appCanCast(election);
