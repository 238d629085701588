/** What other features use of this folder. */
export {amountChoices, appealProgress, defaultAmount} from './amounts';
export {canGive, type MemberAppeals, shareAppeals} from './appeals';
