import {asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import {receiptCodesOf, type VoterStatus, votedAtOf} from '../../elections';
import type {TextKey} from '../../i18n';

/** The receipt of a recorded ballot. */
export interface CastReceipt {
  codes: {hash: string; position: string | null}[];
  castAt: string | null;
  /** The election's title, if the server sends it. */
  title: string | null;
  /** Says that the codes belong, or may belong, to another ballot than the one just sent. */
  warning: TextKey | null;
}

export function readCastResult(answer: unknown): CastReceipt {
  const {receipts, receiptHash, castAt, election} = asRecord(answer);
  const list = Array.isArray(receipts) ? receipts.filter(isRecord) : [{receiptHash}];
  return {
    codes: list
      .map(receipt => ({hash: asText(receipt.receiptHash), position: textOrNull(receipt.positionTitle)}))
      .filter(({hash}) => hash !== ''),
    castAt: textOrNull(castAt),
    title: textOrNull(asRecord(election).title),
    warning: null,
  };
}

/** Returns the voter status that a receipt stands for, as the server would send it from now on. */
export const voterStatusOf = ({codes, castAt}: CastReceipt): VoterStatus => ({
  hasVoted: true,
  votedAt: castAt ?? undefined,
  positions: codes.map(({hash, position}) => ({
    title: position ?? undefined,
    voted: true,
    receiptHash: hash,
    castAt: castAt ?? undefined,
  })),
});

/** Returns the receipt that a voter status holds, for a cast whose response was lost. */
export const receiptOf = (status: VoterStatus): CastReceipt => ({
  codes: receiptCodesOf(status),
  castAt: votedAtOf(status),
  title: null,
  warning: null,
});
