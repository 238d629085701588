/** What other features take from here. */
export {amountChoices, appealProgress, defaultAmount} from './amounts';
export {canGive, type MemberAppeals, shareAppeals} from './appeals';
