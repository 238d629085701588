/** What other features take from here. */
export {hasVotedIn} from './receiptCodes';
export {BALLOT_STATUSES} from './statuses';
