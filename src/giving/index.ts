/** What other features take from here. */
export {amountChoices, appealProgress, defaultAmount, fmtKes, shortKes} from './amounts';
export {canGive, type MemberAppeals, readMemberAppeals} from './appeals';
