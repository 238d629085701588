/** What the polling station uses for the ballot on its tablet. */
export {BallotPages} from './ballot/BallotPages';
export {type CastReceipt, readCastResult} from './ballot/castReceipt';
export {lookTwice, notArrivedYet, sentBallots} from './ballot/sentBallots';
export type {Outcome, Urn} from './ballot/Urn';
export {useBallot} from './ballot/useBallot';
export {RecordedHeading} from './receipts/CastReceiptPage';
export {NotShown, ReceiptSlip} from './receipts/ReceiptSlip';
