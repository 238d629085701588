import type {UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import {fmtDayTime} from '../../i18n/dates';
import {appCanCast} from '../ballotRules';
import {canOpenBallot} from '../canOpenBallot';
import type {ElectionOutline} from '../outline';
import {receiptCodesOf, shortCode} from '../receiptCodes';
import type {Election, VoterStatus} from '../records';
import {type ElectionStatusInfo, statusOf} from '../statuses';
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

/** What the list says of an election. */
export interface ElectionFacts {
  election: Election;
  status: ElectionStatusInfo;
  opens: string | null;
  closes: string | null;
  isOpen: boolean;
  voted: boolean;
  /** Voting is open, and the member hasn't voted yet. */
  waiting: boolean;
  /** Voting is open, and it couldn't be checked whether the member has voted. */
  unknown: boolean;
  /** Null while not known. */
  positions: number | null;
  candidates: number | null;
  /** The organisation and the type of election. */
  line: string;
  turnout: TurnoutFacts | null;
  /** When the member voted, with the first code of her receipt. */
  recorded: string;
}

/** Returns the server's NATIONAL_ELECTION as "national election". */
export const typeOf = ({type}: Election) => (type ?? '').replaceAll('_', ' ').toLowerCase();

export function factsOf(
  election: Election,
  outline: ElectionOutline | undefined,
  record: VoterRecord | undefined,
  /** True if the member may see the turnout: its room is kept free while it loads. */
  seesTurnout = false,
): ElectionFacts {
  const timeline = timelineOf(election);
  const isOpen = election.status === 'VOTING_OPEN';
  const voted = record?.participation === 'voted';
  return {
    election,
    status: statusOf(election.status),
    opens: votingOpensOf(timeline),
    closes: votingClosesOf(timeline),
    isOpen,
    voted,
    waiting: isOpen && record?.participation === 'notVoted',
    unknown: isOpen && record?.participation === 'unknown',
    positions: outline?.positions ?? null,
    candidates: outline?.candidates ?? null,
    line: [election.organization?.name, typeOf(election)].filter(Boolean).join(' · '),
    turnout:
      (voted || !isOpen) && election.status !== 'DRAFT'
        ? (turnoutOf(outline) ?? (seesTurnout && !outline ? {} : null))
        : null,
    recorded: voted ? recordedLine(record.status) : '',
  };
}

/** Returns null if the server sends no figures: that isn't 0 %. */
function turnoutOf(outline: ElectionOutline | undefined): TurnoutFacts | null {
  const {eligible, voted, turnout} = outline?.figures ?? {};
  if (!eligible || turnout == null) return null;
  return {percent: Math.min(100, Math.max(0, turnout)), voted: voted ?? undefined, eligible};
}

function recordedLine(status: VoterStatus | null) {
  const [receipt] = receiptCodesOf(status);
  const when = fmtDayTime(receipt?.castAt);
  const recorded = when ? tr('elections.recordedAt', {when}) : tr('elections.receipt.recorded');
  return [recorded, receipt && shortCode(receipt.hash)].filter(Boolean).join(' · ');
}

export type ListAction = 'vote' | 'verify' | 'receipt';

/** What the member can do in an election besides reading it. */
export function actionIn({waiting, voted}: ElectionFacts, user: UserProfile | null): ListAction | null {
  if (waiting) return canOpenBallot(user) ? 'vote' : 'verify';
  return voted ? 'receipt' : null;
}

/** True if this app can show the ballot. If not, the election's page explains why. */
export const opensBallot = ({election}: ElectionFacts) => appCanCast(election);
