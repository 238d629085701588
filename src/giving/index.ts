/** What other features use of this folder. */
export {amountChoices, appealProgress, defaultAmount} from './amounts';
export {canGive, loadSharedAppeals, type MemberAppeals} from './appeals';
