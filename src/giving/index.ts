/** What other features may import from here. */
export {amountChoices, appealProgress, defaultAmount} from './amounts';
export {canGive, loadSharedAppeals, type MemberAppeals} from './appeals';
