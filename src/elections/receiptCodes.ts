import {tr} from '../i18n';
import type {VoterStatus} from './records';
import {COUNTING_STATUSES, RESULT_STATUSES} from './statuses';
import './texts/records';

export const hasVotedIn = (status: VoterStatus | null | undefined) =>
  Boolean(
    status &&
      ((status.votedPositions ?? 0) > 0 ||
        status.hasVoted ||
        (status.allVoted && (status.totalPositions ?? 0) > 0)),
  );

/** The receipt code for one race. The app only shows and shares the code, and reads nothing from it. */
export interface PositionReceipt {
  position: string;
  hash: string;
  castAt: string | null;
}

export function receiptCodesOf(status: VoterStatus | null | undefined): PositionReceipt[] {
  return (status?.positions ?? []).flatMap(({title, voted, receiptHash, castAt}) =>
    voted && receiptHash
      ? {
          position: title || tr('elections.position'),
          hash: receiptHash,
          castAt: castAt ?? null,
        }
      : [],
  );
}

/** Returns when the member cast her ballot, if the server says so. */
export const votedAtOf = (status: VoterStatus | null | undefined) =>
  receiptCodesOf(status).find(({castAt}) => castAt)?.castAt ?? status?.votedAt ?? null;

/** Whether a cast ballot has been counted, and how that is shown. */
export interface ReceiptState {
  chip: string;
  tone: 'brand' | 'warm' | 'ok';
  line: string;
  isCounted: boolean;
}

export function receiptStateOf(electionStatus: string | null | undefined): ReceiptState {
  if (COUNTING_STATUSES.includes(electionStatus ?? '')) {
    return {
      chip: tr('elections.receipt.counting'),
      tone: 'warm',
      line: tr('elections.receipt.countingLine'),
      isCounted: false,
    };
  }
  if (RESULT_STATUSES.includes(electionStatus ?? '')) {
    return {
      chip: tr('elections.receipt.counted'),
      tone: 'ok',
      line: tr('elections.receipt.countedLine'),
      isCounted: true,
    };
  }
  // While voting is open, or if this app doesn't know the status, all that can be said is that the ballot is recorded.
  return {
    chip: tr('elections.receipt.recorded'),
    tone: 'brand',
    line: tr('elections.receipt.recordedLine'),
    isCounted: false,
  };
}

/** Shortens a code to fit into one row. */
export const shortCode = (code: string) =>
  code.length > 18 ? `${code.slice(0, 8)}…${code.slice(-6)}` : code;

/** Splits a code into blocks of four, which are easier to read out. */
export const groupedCode = (code: string) => code.replace(/.{4}/g, '$& ').trim();
