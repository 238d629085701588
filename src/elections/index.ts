/** What other features take from here. */
export {hasVotedIn} from './receiptCodes';
export {canUseStationMode} from './roles';
export {BALLOT_STATUSES} from './statuses';
