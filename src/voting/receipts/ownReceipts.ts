import {
  BALLOT_STATUSES,
  couldNotCheck,
  type Election,
  type PositionReceipt,
  receiptCodesOf,
  receiptStateOf,
  type VoterRecords,
  votedAtOf,
} from '../../elections';
import {validDate} from '../../i18n/dates';

/** A ballot that the member has cast, with its receipt codes. */
export interface OwnReceipt {
  election: Election;
  codes: PositionReceipt[];
  votedAt: string | null;
}

/** Returns the receipts, newest first, and the number of elections that couldn't be checked for one. */
export function receiptsIn(elections: readonly Election[], records: VoterRecords) {
  const receipts = elections.flatMap((election): OwnReceipt | [] => {
    const {participation, status} = records[election.id] ?? {};
    return participation === 'voted'
      ? {election, codes: receiptCodesOf(status), votedAt: votedAtOf(status)}
      : [];
  });
  const timeOf = ({votedAt}: OwnReceipt) => validDate(votedAt)?.getTime() ?? 0;
  return {
    receipts: receipts.sort((one, other) => timeOf(other) - timeOf(one)),
    uncheckedCount: elections.filter(
      ({id, status}) => BALLOT_STATUSES.includes(status ?? '') && couldNotCheck(records[id]),
    ).length,
  };
}

export const countedBallotCount = (receipts: readonly OwnReceipt[]) =>
  receipts.filter(({election}) => receiptStateOf(election.status).isCounted).length;
