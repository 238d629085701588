/** What the polling station uses for the ballot on its tablet. */
export type {BallotBox, Outcome} from './ballot/BallotBox';
export {BallotPages} from './ballot/BallotPages';
export {type CastReceipt, readCastResult} from './ballot/castReceipt';
export {askTwice, notArrivedYet, sentBallots} from './ballot/sentBallots';
export {useBallot} from './ballot/useBallot';
export {RecordedHeading} from './receipts/CastReceiptPage';
export {NotShown, ReceiptSlip} from './receipts/ReceiptSlip';
