/** What other features take from here. */
export {amountChoices, appealProgress, defaultAmount} from './amounts';
export {canGive, type MemberAppeals, readMemberAppeals} from './appeals';
